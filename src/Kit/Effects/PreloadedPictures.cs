using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Small pictures to load in advance: otherwise sparkles would be over before their pictures are loaded.</summary>
public static class PreloadedPictures
{
    /// <summary>Maximum width and height of these pictures.</summary>
    const float MaxSide = 256;

    public static IEnumerable<Picture> All =>
        SeasonArt.FindAll("effects").Concat(Picture.FindAll("icons")).Where(picture => MathF.Max(picture.Size.X, picture.Size.Y) <= MaxSide);
}
