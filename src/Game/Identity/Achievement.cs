using Trillium.Engine;

namespace Trillium.Identity;

/// <summary>An achievement that a player reaches by winning a number of levels, in total or in a row.</summary>
sealed record Achievement(string Id, int Goal, string Title, string Picture)
{
    readonly Stored<int> progress = new($"Achievement_{Id}", 0, StorageScope.Account);

    public static readonly IReadOnlyList<Achievement> ForWins =
    [
        new("wins-10", 10, "Seedling", "effects/leaf"),
        new("wins-50", 50, "Gardener", "icons/medal-bronze"),
        new("wins-100", 100, "Flower friend", "icons/medal-silver"),
        new("wins-250", 250, "Head gardener", "icons/medal-gold"),
        new("wins-500", 500, "Heart of the garden", "icons/crown"),
    ];

    public static readonly IReadOnlyList<Achievement> ForStreaks =
    [
        new("streak-5", 5, "Lucky five", "kit/heart"),
        new("streak-15", 15, "Warm rain", "kit/mushroom"),
        new("streak-25", 25, "Full bloom", "kit/flower"),
        new("streak-50", 50, "Endless summer", "kit/star"),
        new("streak-100", 100, "Evergreen", "kit/trophy"),
    ];

    public static int ReachedCount => ForWins.Concat(ForStreaks).Count(each => each.IsReached);

    public static Achievement? Find(string id) => ForWins.Concat(ForStreaks).FirstOrDefault(each => each.Id == id);

    /// <summary>From 0 to the goal. Setting a lower number than before has no effect.</summary>
    public int Progress { get => progress.Value; set => progress.Value = Math.Max(progress.Value, Math.Min(value, Goal)); }

    public bool IsReached => Progress >= Goal;
}
