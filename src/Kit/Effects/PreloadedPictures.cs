using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Small pictures to load before they are needed: sparkles are over before their pictures could load, and icons can be needed at any
/// moment.</summary>
public static class PreloadedPictures
{
    /// <summary>Maximum width and height of these pictures. Screens load larger ones themselves.</summary>
    const float MaxSide = 256;

    public static IEnumerable<Picture> All =>
        Picture.FindAll("effects").Concat(Picture.FindAll("icons")).Where(picture => MathF.Max(picture.Size.X, picture.Size.Y) <= MaxSide);
}
