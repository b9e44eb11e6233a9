namespace Trillium.Engine;

public enum Blend
{
    Normal,
    /// <summary>Adds light: for glows, sparks and rays.</summary>
    Add,
}
