using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Small pictures to load at the start: sparkles last too short a time to wait for them, and icons can be needed at any moment.</summary>
public static class PreloadedPictures
{
    /// <summary>Screens prepare larger pictures themselves.</summary>
    const float MaxSide = 256;

    public static IEnumerable<Picture> All =>
        Picture.FindAll("effects").Concat(Picture.FindAll("icons")).Where(picture => MathF.Max(picture.Size.X, picture.Size.Y) <= MaxSide);
}
