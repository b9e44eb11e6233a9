using System.Text.Json;
using System.Text.Json.Nodes;
using Trillium.Board;

namespace Trillium.Tools;

/// <summary>The game's settings for changing the number of kinds after wins or losses in a row.</summary>
static class StreakTable
{
    const string ConfigurationFile = "assets/configuration.json";

    static readonly JsonNode configuration =
        JsonNode.Parse(File.ReadAllText(ConfigurationFile), documentOptions: new() { CommentHandling = JsonCommentHandling.Skip })!;

    static readonly Streak wins = Read("WinStreak"), losses = Read("LoseStreak");

    /// <summary>Returns the change to a level's number of kinds.</summary>
    /// <param name="streak">Number of wins in a row, or of losses below 0.</param>
    public static int GetChange(int level, int streak) =>
        streak < 0 ? -losses.ChangeFor(level, -streak) : streak > 0 ? wins.ChangeFor(level, streak) : 0;

    /// <summary>Returns the change after the longest streak of losses.</summary>
    public static int GetChangeAfterLosses(int level) => GetChange(level, -5);

    static Streak Read(string key) => Streak.Parse(configuration[key]?.ToJsonString() ?? "");
}
