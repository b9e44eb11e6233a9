namespace Trillium.Engine;

/// <summary>The upper side of a solid: a picture that fills it, and optionally another one on top.</summary>
/// <param name="Area">The area of the picture, in the units of the background.</param>
public sealed record SolidFace(Picture Background, Picture? Picture = null, Rect Area = default);
