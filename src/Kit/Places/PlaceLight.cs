using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The light in a background scene, such as evening light.</summary>
/// <param name="Shade">Colour that is multiplied with the drawing.</param>
/// <param name="Glow">Name of a picture of light that is added to the background; null for none.</param>
public sealed record PlaceLight(Color Shade, string? Glow)
{
    /// <summary>The light in which the place was drawn.</summary>
    public static readonly PlaceLight Original = new(Color.White, null) { PopUpTone = null };
    public static readonly PlaceLight Evening = new(Color.White, null) { Back = "evening", PopUpTone = PopUpTones.Evening };
    public static readonly PlaceLight Moon = new("#7F88D8", "effects/starlight");
    public static readonly PlaceLight Aurora = new("#C8D4F4", "effects/aurora") { PopUpTone = null };

    /// <summary>Id of the background layer for this light. The evening has its own, because the sun is painted into it.</summary>
    public string Back { get; init; } = "back";

    /// <summary>Colours of the popup background in this light; null for the place's own colours.</summary>
    public BackdropTone? PopUpTone { get; init; } = PopUpTones.Moon;
}
