using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Sparkles, which would be over before they were drawn, and icons, which may come at any moment: they are drawn ahead.</summary>
public static class SmallPictures
{
    /// <summary>Larger ones are prepared by who shows them.</summary>
    const float LongestSide = 256;

    public static IEnumerable<Picture> All =>
        Picture.FindAll("effects").Concat(Picture.FindAll("icons")).Where(picture => MathF.Max(picture.Size.X, picture.Size.Y) <= LongestSide);
}
