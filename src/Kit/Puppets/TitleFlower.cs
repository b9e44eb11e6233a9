using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>What blooms at the ends of every title: the trillium, unless a season has a flower of its own.</summary>
public sealed record TitleFlower(string Picture)
{
    public static TitleFlower I => Game.Current.Get(() => new TitleFlower("kit/flower") { Large = "kit/flower-large" });

    /// <summary>The same, drawn for larger sizes.</summary>
    public string Large { get; init; } = Picture;
}
