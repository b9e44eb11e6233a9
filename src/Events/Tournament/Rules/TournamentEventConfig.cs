using System.Text.Json.Serialization;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Configuration of a race: its type, opponents and rewards.</summary>
public sealed record TournamentEventConfig : DefaultEventConfig
{
    const int MaxParticipants = 100;
    const string HuntType = "ElementHunt";

    static readonly TileGuest[] huntItems =
        [new("mushroom", "kit/mushroom"), new("butterfly", "kit/butterfly"), new("flower", "kit/flower") { SimilarTile = "trillium" }];

    /// <summary>Level number that unlocks the race, as shown to the player.</summary>
    public int LevelUnlock { get; init; }

    /// <summary>Number of participants that the settings ask for. See <see cref="ParticipantCount"/>.</summary>
    public int MaxUsersAllow { get; init; }

    /// <summary>Average score of the best opponents after a whole season. Always required, but only used if <see cref="GroupsBot"/> is
    /// empty.</summary>
    public int MaximumPoint { get; init; }

    /// <summary>"Tournament" or empty for a race in which won levels count, "ElementHunt" for a hunt, in which items found in the tiles
    /// count.</summary>
    public string? Type { get; init; }

    /// <summary>Items that the seasons of a hunt look for in turn: 1 for the mushroom, 2 for the butterfly, 3 for the flower.</summary>
    public int[] CollectibleObjectsID { get => field ?? []; init; }

    /// <summary>Range from which the maximum number of items in a level of a hunt is drawn.</summary>
    [JsonPropertyName("SpawnChancePerLevel")] public SpawnChance MaxItemsPerLevel { get; init; }

    /// <summary>Not a streak, but the points for a won level after 0, 1, 2... wins in a row.</summary>
    public int[] WinStreak { get => field ?? []; init; }

    /// <summary>Kinds of opponents, in groups for players who join at different times. If empty, default opponents are created.</summary>
    public GroupBotForConfig[]? GroupsBot { get; init; }
    public DDASetting? DDASetting { get; init; }
    public RewardTableRemoteConfig? RewardsContent { get; init; }

    [JsonIgnore]
    public override string? ValidationError =>
        base.ValidationError
        ?? (RewardsContent?.RewardPacks is not { Length: > 0 } packs ? "RewardsContent is empty"
            : FindError("rewardPacks", packs, FindPackError) is { } packError ? packError
            : LevelUnlock <= 0 ? "LevelUnlock must be above 0"
            : MaxUsersAllow <= 0 ? "MaxUsersAllow must be above 0"
            : MaximumPoint <= 0 ? "MaximumPoint must be above 0"
            : WinStreak is not [> 0, ..] || WinStreak.Zip(WinStreak.Skip(1)).Any(pair => pair.First >= pair.Second)
                ? "WinStreak must be a list of rising numbers such as [1, 2, 3]"
            : Type is not (null or "" or "Tournament" or HuntType) ? $"Type must be \"Tournament\" or \"{HuntType}\", not \"{Type}\""
            : IsHunt && (CollectibleObjectsID.Length == 0 || Array.Exists(CollectibleObjectsID, id => id < 1 || id > huntItems.Length))
                ? $"CollectibleObjectsID must be a list of numbers from 1 to {huntItems.Length}"
            : IsHunt && (MaxItemsPerLevel.Min < 1 || MaxItemsPerLevel.Max < MaxItemsPerLevel.Min)
                ? "SpawnChancePerLevel must have a min from 1 and a max from min"
            : DDASetting is { IsValid: false } ? "DDASetting contains an invalid number"
            : FindError("GroupsBot", GroupsBot ?? [], group => group is null ? "there is nothing" : group.ValidationError));

    [JsonIgnore] public bool IsHunt => Type == HuntType;

    /// <summary>Returns the item that players look for in a season of a hunt; null for other races.</summary>
    public TileGuest? GetHuntItem(int turnNumber) =>
        IsHunt ? huntItems[CollectibleObjectsID[Math.Max(0, turnNumber - 1) % CollectibleObjectsID.Length] - 1] : null;

    /// <summary>Number of participants, including the player.</summary>
    [JsonIgnore] public int ParticipantCount => Math.Min(MaxUsersAllow, MaxParticipants);

    /// <summary>Returns the points for a won level after this number of other wins in a row.</summary>
    public int GetPoints(int previousWins) => WinStreak[Math.Min(previousWins, WinStreak.Length - 1)];

    /// <summary>Returns the rewards for a place; empty if it has none.</summary>
    public RewardData[] GetRewards(int place) =>
        Array.Find(RewardsContent!.RewardPacks, pack => pack.Placement == place)?.RewardsListInEachPack ?? [];

    /// <summary>Returns the kinds of opponents for a player who joins when this fraction of the season is left.</summary>
    /// <param name="seasonHours">Length of the season in hours.</param>
    public GroupBotForConfig FindGroup(double fractionLeft, double seasonHours) => GroupsBot is not { Length: > 0 } groups
        ? CreateDefaultGroup(seasonHours)
        : groups.Where(group => fractionLeft <= group.ActiveRate).MinBy(group => group.ActiveRate) ?? groups[0];

    static string? FindPackError(RewardPackRemoteConfig? pack) => pack is not { Placement: > 0 } ? "placement must be above 0"
        : pack.RewardsListInEachPack is not { Length: > 0 } rewards ? "rewardsListInEachPack is missing"
        : FindError("rewardsListInEachPack", rewards, reward => reward.Validate());

    /// <summary>Creates three kinds of opponents. In a whole season, they reach on average the full <see cref="MaximumPoint"/>, half or a quarter of
    /// it.</summary>
    GroupBotForConfig CreateDefaultGroup(double hours)
    {
        const float winRate = 0.6f, averagePoints = 2.5f;
        return new()
        {
            BotConfigs = [.. new[] { 1, 0.5f, 0.25f }.Select(scoreFactor => new BotConfigureForRemote
            {
                WinRate = winRate, AvgMatchesPerHour = (float)(scoreFactor * MaximumPoint / averagePoints / winRate / hours),
                MinScore = 1, MaxScore = 4,
                ActiveRate = 1 / 3f,
            })],
        };
    }
}
