using System.Text.Json.Serialization;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Against whom a race goes, and what it pays.</summary>
public sealed record TournamentEventConfig : DefaultEventConfig
{
    const int MostRunners = 100;
    const string Hunt = "ElementHunt";

    static readonly TileGuest[] things = [new("mushroom", "kit/mushroom"), new("butterfly", "kit/butterfly"), new("flower", "kit/flower")];

    /// <summary>The level, as the player sees it, from which on they may take part.</summary>
    public int LevelUnlock { get; init; }

    /// <summary>How many run, the player among them.</summary>
    public int MaxUsersAllow { get; init; }

    /// <summary>How far opponents come who are in no group.</summary>
    public int MaximumPoint { get; init; }

    /// <summary>"Tournament" or nothing for a race that each won level brings on, "ElementHunt" for one in which things count that hide in
    /// tiles.</summary>
    public string? Type { get; init; }

    /// <summary>What the seasons of a hunt look for in turn, each by its number from 1.</summary>
    public int[] CollectibleObjectsID { get => field ?? []; init; }

    /// <summary>How many things hide in a level of a hunt.</summary>
    public SpawnChance SpawnChancePerLevel { get; init; }

    /// <summary>What a won level brings after none, one, two other wins in a row.</summary>
    public int[] WinStreak { get => field ?? []; init; }

    public GroupBotForConfig[]? GroupsBot { get; init; }
    public DDASetting? DDASetting { get; init; }
    public RewardTableRemoteConfig? RewardsContent { get; init; }

    [JsonIgnore]
    public override string? Fault =>
        base.Fault
        ?? (RewardsContent?.RewardPacks is not { Length: > 0 } packs ? "it pays nothing"
            : !Array.TrueForAll(packs, IsPaid) ? "a place is not paid what can be given"
            : LevelUnlock <= 0 ? "there is no such LevelUnlock"
            : MaxUsersAllow <= 0 ? "nobody runs in it"
            : MaximumPoint <= 0 ? "MaximumPoint is missing"
            : WinStreak is not [> 0, ..] || WinStreak.Zip(WinStreak.Skip(1)).Any(steps => steps.First >= steps.Second) ? "WinStreak does not rise"
            : Type is not (null or "" or "Tournament" or Hunt) ? $"there is no race of the type {Type}"
            : IsHunt && (CollectibleObjectsID.Length == 0 || Array.Exists(CollectibleObjectsID, id => id < 1 || id > things.Length))
                ? "nobody knows what is looked for"
            : IsHunt && (SpawnChancePerLevel.Min < 1 || SpawnChancePerLevel.Max < SpawnChancePerLevel.Min) ? "nothing hides in its levels"
            : DDASetting is { IsValid: false } ? "its difficulty cannot be reckoned with"
            : GroupsBot?.All(group => group is { IsValid: true }) == false ? "a group of opponents cannot play"
            : null);

    [JsonIgnore] public bool IsHunt => Type == Hunt;

    /// <summary>What a season of a hunt looks for; null in any other race.</summary>
    public TileGuest? ThingOf(int season) =>
        IsHunt ? things[CollectibleObjectsID[Math.Max(0, season - 1) % CollectibleObjectsID.Length] - 1] : null;

    [JsonIgnore] public int Runners => Math.Min(MaxUsersAllow, MostRunners);

    /// <summary>What a level brings that is won after this many others in a row.</summary>
    public int PointsAfter(int wins) => WinStreak[Math.Min(wins, WinStreak.Length - 1)];

    /// <summary>What a place is paid; nothing for most.</summary>
    public RewardData[] RewardsOf(int place) =>
        Array.Find(RewardsContent!.RewardPacks, pack => pack.Placement == place)?.RewardsListInEachPack ?? [];

    /// <summary>The opponents of whoever joins when this share of the season is left.</summary>
    /// <param name="hours">The length of the season.</param>
    public GroupBotForConfig GroupFor(double left, double hours) => GroupsBot is not { Length: > 0 } groups
        ? Ungrouped(hours)
        : groups.Where(group => left <= group.ActiveRate).MinBy(group => group.ActiveRate) ?? groups[0];

    static bool IsPaid(RewardPackRemoteConfig? pack) => pack is { Placement: > 0, RewardsListInEachPack: { Length: > 0 } rewards }
        && Array.TrueForAll(rewards, reward => RewardData.Read([reward]).Length > 0);

    /// <summary>Some come as far as <see cref="MaximumPoint"/>, others half or a quarter of the way.</summary>
    GroupBotForConfig Ungrouped(double hours)
    {
        const float winRate = 0.6f, points = 2.5f;
        return new()
        {
            BotConfigs = [.. new[] { 1, 0.5f, 0.25f }.Select(share => new BotConfigureForRemote
            {
                WinRate = winRate, AvgMatchesPerHour = (float)(share * MaximumPoint / points / winRate / hours), MinScore = 1, MaxScore = 4,
                ActiveRate = 1 / 3f,
            })],
        };
    }
}
