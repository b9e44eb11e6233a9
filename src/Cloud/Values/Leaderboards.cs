namespace Trillium.Cloud;

/// <summary>The leaderboards, with their ids and initial settings.</summary>
public static class Leaderboards
{
    /// <summary>Players by level.</summary>
    public const string Players = "Players";

    /// <summary>Teams by the total level of their members.</summary>
    public const string Teams = "Teams";

    /// <summary>Players by the stars that they have won this month.</summary>
    public const string Stars = "Stars";

    /// <summary>A leaderboard for tests, which restarts each month.</summary>
    public const string Test = "iAj1RaADl6qmUnK8l69b";

    internal static readonly (string Id, Fields Fields)[] All =
    [
        (Players, Create("Players", "maximum")),
        (Teams, Create("Teams", "last").Merge(new() { ["isGuild"] = true })),
        (Stars, CreateMonthly("Stars")),
        (Test, CreateMonthly("Trial")),
    ];

    /// <summary>Returns the path of a player's or team's entry.</summary>
    internal static DocumentPath GetPath(string board, string ownerId) => new(Collections.Rank, $"{board}_{ownerId}");

    static Fields CreateMonthly(string name) => Create(name, "sum").Merge(new()
    {
        ["type"] = "seasonal",
        ["seasonal"] = new Fields { ["lifeCycle"] = "monthly", ["historyTopCount"] = 50 },
    });

    static Fields Create(string name, string aggregation) => new()
    {
        ["name"] = name,
        ["aggregation"] = aggregation,
        ["sorting"] = "desc",
        ["type"] = "default",
        ["topItemsLimit"] = 100,
    };
}
