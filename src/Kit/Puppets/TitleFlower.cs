using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Pictures of the flower at both ends of titles. Some seasons replace the flower.</summary>
public sealed record TitleFlower(string Picture)
{
    public static TitleFlower I => Game.Current.Get(() => new TitleFlower("kit/flower") { LargePicture = "kit/flower-large" });

    /// <summary>Name of the picture for larger sizes.</summary>
    public string LargePicture { get; init; } = Picture;
}
