using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>An entry in a leaderboard: a player or team with their value and rank.</summary>
/// <param name="Uid">The player's or the team's id.</param>
public sealed record LeaderboardRank(string Uid, string DisplayName, int Value)
{
    /// <summary>Rank of the entry, counted from 0. Null if the cloud has sent none: then the position in the list is the rank.</summary>
    public int? CurrentRank { get; init; }

    /// <summary>The country, by which leaderboards can be filtered.</summary>
    public string FilterValue { get; init; } = "";

    /// <summary>Code of the portrait that the player has chosen, such as "fox/sky"; empty if none.</summary>
    public string Portrait { get; init; } = "";

    /// <summary>Name of the player's team, empty if none. In a team's entry, the team's own name.</summary>
    public string GuildName { get; init; } = "";

    /// <summary>Number of members, if the entry is a team.</summary>
    public int MemberCount { get; init; } = 1;
    public string BadgeId { get; init; } = "";

    public static LeaderboardRank Read(Fields entry) =>
        new(entry.GetString("uid"), ProfanityFilter.ReplaceAll(entry.GetString("displayName")), GetInt(entry, "value"))
        {
            CurrentRank = entry.ContainsKey("currentRank") ? GetInt(entry, "currentRank") : null,
            FilterValue = entry.GetString("filterValue"),
            Portrait = entry.GetString("portrait"),
            GuildName = ProfanityFilter.ReplaceAll(entry.GetString("guildName")),
            MemberCount = GetInt(entry, "countMember", 1),
            BadgeId = entry.GetString("badgeId"),
        };

    internal static IReadOnlyList<LeaderboardRank> ReadAll(IReadOnlyList<object?> entries) => [.. entries.OfType<Fields>().Select(Read)];

    static int GetInt(Fields entry, string name, int defaultValue = 0) =>
        (int)Math.Clamp(entry.GetLong(name, defaultValue), int.MinValue, int.MaxValue);
}
