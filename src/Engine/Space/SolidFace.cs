namespace Trillium.Engine;

/// <summary>What can be seen on the upper side of a solid: a ground that fills it, and perhaps a picture on that.</summary>
/// <param name="Area">Where the picture lies, in the ground's units.</param>
public sealed record SolidFace(Picture Ground, Picture? Picture = null, Rect Area = default);
