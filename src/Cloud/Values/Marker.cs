namespace Trillium.Cloud;

/// <summary>An instruction that a change contains in place of a value.</summary>
public enum Marker
{
    /// <summary>Sets the field to the time of the write.</summary>
    Now,
    /// <summary>Removes the field.</summary>
    Delete,
}
