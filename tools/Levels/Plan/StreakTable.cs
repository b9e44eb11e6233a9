using System.Text.Json;
using System.Text.Json.Nodes;
using Trillium.Board;

namespace Trillium.Tools;

/// <summary>How the game's configuration changes the number of kinds for those who keep winning, and for those who keep losing.</summary>
static class StreakTable
{
    const string ConfigurationFile = "assets/configuration.json";

    static readonly JsonNode configuration =
        JsonNode.Parse(File.ReadAllText(ConfigurationFile), documentOptions: new() { CommentHandling = JsonCommentHandling.Skip })!;

    static readonly Streak wins = Read("WinStreak"), losses = Read("LoseStreak");

    /// <summary>By how many kinds a level differs from its usual number.</summary>
    /// <param name="inARow">Levels won before it, or below 0 those lost.</param>
    public static int ChangeFor(int level, int inARow) =>
        inARow < 0 ? -losses.ChangeFor(level, -inARow) : inARow > 0 ? wins.ChangeFor(level, inARow) : 0;

    /// <summary>The most that is taken away from a level for those who keep losing it.</summary>
    public static int AfterLosses(int level) => ChangeFor(level, -5);

    static Streak Read(string key) => Streak.Read(configuration[key]?.ToJsonString() ?? "");
}
