namespace Trillium.Engine;

/// <summary>The colours of a solid: its upper side, its sides, and the lower third of its sides.</summary>
public sealed record SolidColors(Color Top, Color Side, Color LowerSide);
