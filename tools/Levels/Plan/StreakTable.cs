using System.Text.Json;
using System.Text.Json.Nodes;
using Trillium.Board;

namespace Trillium.Tools;

/// <summary>The game's settings for changing the number of tile kinds after wins or losses in a row.</summary>
static class StreakTable
{
    const string ConfigurationFile = "assets/configuration.json";

    static readonly JsonNode configuration =
        JsonNode.Parse(File.ReadAllText(ConfigurationFile), documentOptions: new() { CommentHandling = JsonCommentHandling.Skip })!;

    static readonly Streak winRules = Read("WinStreak"), lossRules = Read("LoseStreak");

    /// <summary>Returns the change to a level's number of kinds.</summary>
    /// <param name="streak">Number of wins in a row; negative for losses.</param>
    public static int GetChange(int level, int streak) =>
        streak < 0 ? -lossRules.GetKindCountChange(level, -streak) : streak > 0 ? winRules.GetKindCountChange(level, streak) : 0;

    /// <summary>Returns the change to a level's number of kinds after five losses in a row.</summary>
    public static int GetChangeAfterLosses(int level) => GetChange(level, -5);

    static Streak Read(string key) => Streak.Parse(configuration[key]?.ToJsonString() ?? "");
}
