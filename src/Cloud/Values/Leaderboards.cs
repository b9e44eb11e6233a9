namespace Trillium.Cloud;

/// <summary>The rankings that there are.</summary>
public static class Boards
{
    /// <summary>Players by their level.</summary>
    public const string Players = "Players";

    /// <summary>Teams by the levels of their members.</summary>
    public const string Teams = "Teams";

    /// <summary>Players by the stars that they have won this month.</summary>
    public const string Stars = "Stars";

    /// <summary>Begins anew each month; for trials.</summary>
    public const string Trial = "iAj1RaADl6qmUnK8l69b";

    internal static readonly (string Id, Fields Fields)[] All =
    [
        (Players, Board("Players", "maximum")),
        (Teams, Board("Teams", "last").Merge(new() { ["isGuild"] = true })),
        (Stars, Monthly("Stars")),
        (Trial, Monthly("Trial")),
    ];

    static Fields Monthly(string name) => Board(name, "sum").Merge(new()
    {
        ["type"] = "seasonal",
        ["seasonal"] = new Fields { ["lifeCycle"] = "monthly", ["historyTopCount"] = 50 },
    });

    static Fields Board(string name, string aggregation) => new()
    {
        ["name"] = name,
        ["aggregation"] = aggregation,
        ["sorting"] = "desc",
        ["type"] = "default",
        ["topItemsLimit"] = 100,
    };
}
