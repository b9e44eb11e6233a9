using Trillium.App;

namespace Trillium.Screens;

/// <summary>One of the two chests that fill while levels are won. A full one can be opened for a reward.</summary>
public sealed class HomeChest
{
    /// <summary>Takes one for every won level.</summary>
    public static readonly HomeChest Level = new("Level Chest", "chest", "kit/flower", "Every level you win fills it.",
        GameData.GetLevelChestRewardNext, () => Constant.LevelChestRewardTime, GameData.OnClaimLevelChest);

    /// <summary>Takes the stars of the combo bar.</summary>
    public static readonly HomeChest Star = new("Star Chest", "star-chest", "kit/star", "Match fast to win stars!",
        GameData.GetStarChestProgress, () => Constant.StarChestRewardTime, GameData.ResetStarChestProgress);

    /// <summary>In the order in which full ones are opened.</summary>
    public static readonly HomeChest[] All = [Level, Star];

    readonly Func<int> progress, target;
    readonly Action empty;

    HomeChest(string name, string kind, string filling, string howToFill, Func<int> progress, Func<int> target, Action empty)
    {
        (Name, Kind, Filling, HowToFill) = (name, kind, filling, howToFill);
        (this.progress, this.target, this.empty) = (progress, target, empty);
    }

    public string Name { get; }
    /// <summary>The name of its drawings.</summary>
    public string Kind { get; }
    /// <summary>The picture of what it fills with.</summary>
    public string Filling { get; }
    public string HowToFill { get; }
    /// <summary>Its name within those of events and popups.</summary>
    public string Key => Name.Replace(" ", "");

    public int Progress => progress();
    public int Target => target();
    public bool IsFull => Progress >= Target;
    public float Share => Math.Min(1, Progress / (float)Target);
    public string Text => IsFull ? "Claim" : $"{Progress}/{Target}";

    /// <summary>Its content was paid.</summary>
    public void Empty() => empty();
}
