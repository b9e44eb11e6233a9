namespace Trillium.Engine;

public enum Blend
{
    Normal,
    /// <summary>Adds light: for glows, sparks and rays.</summary>
    Add,
    /// <summary>Adds light, too, but never burns out what is bright already: for rays behind something won.</summary>
    Screen,
}
