namespace Trillium.Engine;

/// <summary>From where a picture appears when only a share of it is shown.</summary>
public enum Reveal
{
    FromLeft,
    FromTop,
    FromBottom,
    /// <summary>From twelve o'clock around the middle.</summary>
    Clockwise,
}
