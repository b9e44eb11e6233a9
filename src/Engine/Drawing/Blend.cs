namespace Trillium.Engine;

public enum Blend
{
    Normal,
    /// <summary>Adds light: for glows, sparks and rays.</summary>
    Add,
    /// <summary>Adds light, but less where it is bright already, so that details remain.</summary>
    Screen,
}
