namespace Trillium.Cloud;

/// <summary>Stands in place of a value that only the cloud can fill in.</summary>
public enum Marker
{
    /// <summary>The moment in which the change is written.</summary>
    Now,
    /// <summary>The field goes away.</summary>
    Delete,
}
