namespace Trillium.Engine;

/// <summary>The direction in which a picture appears when only a fraction of it is shown.</summary>
public enum Reveal
{
    FromLeft,
    FromTop,
    FromBottom,
    /// <summary>Around the centre, starting at the top.</summary>
    Clockwise,
}
