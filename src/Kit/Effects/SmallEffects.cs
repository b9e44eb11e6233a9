using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>What is thrown into the air for a moment. It would be over before it was drawn, so that is done ahead.</summary>
public static class SmallEffects
{
    /// <summary>Larger ones are prepared by who shows them.</summary>
    const float LongestSide = 256;

    public static IEnumerable<Picture> Pictures =>
        Picture.FindAll("effects").Where(picture => MathF.Max(picture.Size.X, picture.Size.Y) <= LongestSide);
}
