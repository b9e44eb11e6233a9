using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A place in a ranking, held by a player or by a team.</summary>
/// <param name="Uid">The player's or the team's id.</param>
public sealed record LeaderboardRank(string Uid, string DisplayName, int Value)
{
    /// <summary>Counted from 0; null where only the order tells it.</summary>
    public int? CurrentRank { get; init; }

    /// <summary>The country, by which rankings can be narrowed.</summary>
    public string FilterValue { get; init; } = "";

    /// <summary>The animal that the player has chosen as their picture; empty for none.</summary>
    public string Portrait { get; init; } = "";

    /// <summary>The player's team; empty without one.</summary>
    public string GuildName { get; init; } = "";

    /// <summary>How many are in a team.</summary>
    public int CountMember { get; init; } = 1;
    public string BadgeId { get; init; } = "";

    public static LeaderboardRank Read(Fields entry) =>
        new(entry.Text("uid"), ProfanityFilter.ReplaceAll(entry.Text("displayName")), Whole(entry, "value"))
        {
            CurrentRank = entry.ContainsKey("currentRank") ? Whole(entry, "currentRank") : null,
            FilterValue = entry.Text("filterValue"),
            Portrait = entry.Text("portrait"),
            GuildName = entry.Text("guildName"),
            CountMember = Whole(entry, "countMember", 1),
            BadgeId = entry.Text("badgeId"),
        };

    internal static IReadOnlyList<LeaderboardRank> ReadAll(IReadOnlyList<object?> entries) => [.. entries.OfType<Fields>().Select(Read)];

    static int Whole(Fields entry, string name, int otherwise = 0) => (int)Math.Clamp(entry.Whole(name, otherwise), int.MinValue, int.MaxValue);
}
