using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The light in which a place lies.</summary>
/// <param name="Shade">Falls on all that is there.</param>
/// <param name="Glow">A picture of its light, which lies over the distance; none for the one that the place was drawn in.</param>
public sealed record PlaceLight(Color Shade, string? Glow)
{
    public static readonly PlaceLight Own = new(Color.White, null);
    public static readonly PlaceLight Evening = new("#FFE3CF", "effects/evening");
}
