using System.Text.Json;
using System.Text.Json.Nodes;
using Trillium.Board;

namespace Trillium.Tools;

/// <summary>What the game's configuration grants to those who keep losing.</summary>
static class StreakTable
{
    const string ConfigurationFile = "assets/configuration.json";

    static readonly Streak losses = Streak.Read(JsonNode.Parse(
        File.ReadAllText(ConfigurationFile),
        documentOptions: new() { CommentHandling = JsonCommentHandling.Skip })!["LoseStreak"]?.ToString() ?? "");

    /// <summary>By how many kinds a level differs from its usual number after several losses in a row.</summary>
    public static int AfterLosses(int level) => -losses.ChangeFor(level, inARow: 5);
}
