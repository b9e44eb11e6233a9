namespace Trillium.Cloud;

/// <summary>A placeholder for a value that only the cloud can fill in.</summary>
public enum Marker
{
    /// <summary>The time of the write.</summary>
    Now,
    /// <summary>Removes the field.</summary>
    Delete,
}
