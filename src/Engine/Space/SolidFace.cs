namespace Trillium.Engine;

/// <summary>The upper side of a solid: a picture that fills it, and optionally another one on top.</summary>
/// <param name="Area">The area of <paramref name="Picture"/> on the background, in the background's units.</param>
public sealed record SolidFace(Picture Background, Picture? Picture = null, Rect Area = default);
