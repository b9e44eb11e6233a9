namespace Trillium.Engine;

public enum Blend
{
    Normal,
    /// <summary>Adds the colours to those below, for example for a glow.</summary>
    Add,
    /// <summary>Like <see cref="Add"/>, but adds less to pixels that are already bright, so that details remain.</summary>
    Screen,
}
