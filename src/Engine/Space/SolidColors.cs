namespace Trillium.Engine;

/// <summary>Of what a solid seems to be made: its upper side, its sides, and the lower third of these.</summary>
public sealed record SolidColors(Color Top, Color Side, Color Foot);
