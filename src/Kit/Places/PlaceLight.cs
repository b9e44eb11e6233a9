using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The light in which a place lies.</summary>
/// <param name="Shade">Falls on all that is drawn there.</param>
/// <param name="Glow">A picture of its light, which is added to the distance; none for the light in which the place was drawn.</param>
public sealed record PlaceLight(Color Shade, string? Glow)
{
    public static readonly PlaceLight Own = new(Color.White, null) { Tone = null };
    public static readonly PlaceLight Evening = new("#FCE0D2", null) { Back = "evening", Tone = Tones.Evening };
    public static readonly PlaceLight Moon = new("#7F88D8", "effects/starlight");
    public static readonly PlaceLight Aurora = new("#C8D4F4", "effects/aurora") { Tone = null };

    /// <summary>The part of a place's drawing that shows its distance in this light. Where each place has a sun of its own,
    /// that is painted in.</summary>
    public string Back { get; init; } = "back";

    /// <summary>In what colours a place lies behind popups in this light; none where its own stay.</summary>
    public DeepTone? Tone { get; init; } = Tones.Moon;
}
