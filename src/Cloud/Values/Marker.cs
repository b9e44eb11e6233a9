namespace Trillium.Cloud;

/// <summary>An instruction that a change contains in place of a value.</summary>
public enum Marker
{
    /// <summary>Sets the field to the time of the write, by which documents can be ordered. To compare a time with the clock, write
    /// the clock's time instead.</summary>
    Now,
    /// <summary>Removes the field.</summary>
    Delete,
}
