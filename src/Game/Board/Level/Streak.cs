using System.Text.Json.Nodes;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>From which level on, and for how many wins or losses in a row, the number of tile kinds changes. As text:
/// {"level": {"5": {"streak": [2, 1]}, "from10": {"streak": [3, 2]}}}: on level 5 after two in a row by one,
/// from level 10 on after three by two.</summary>
sealed class Streak
{
    readonly record struct Rule(int Least, int Change);

    readonly Dictionary<int, Rule> single = [];
    readonly SortedDictionary<int, Rule> from = [];

    public static Streak Read(string text) => ConfigLoader.Load(text, new Streak(), root => new Streak(root));

    Streak() { }

    Streak(JsonNode root)
    {
        foreach (var (key, value) in root["level"]?.AsObject() ?? [])
        {
            if (value is not JsonObject rules) continue;
            var isFrom = key.Contains("from");
            if (!int.TryParse(key.Replace("from", ""), out var level)) continue;
            Add(isFrom ? from : single, level, rules);
            if (!isFrom) continue;
            // A range may hold rules of its own for single levels.
            foreach (var (inner, exception) in rules)
                if (int.TryParse(inner, out var one) && exception is JsonObject own) Add(single, one, own);
        }
    }

    /// <param name="level">As the player sees it, from 1.</param>
    /// <param name="inARow">Wins or losses up to now.</param>
    public int ChangeFor(int level, int inARow)
    {
        // A rule for one level hides those for ranges, also while it does not apply yet.
        if (!single.TryGetValue(level, out var rule)) rule = from.LastOrDefault(range => range.Key <= level).Value;
        return inARow >= rule.Least ? rule.Change : 0;
    }

    static void Add(IDictionary<int, Rule> rules, int level, JsonObject rule)
    {
        if (rule["streak"] is JsonArray { Count: >= 2 } pair && pair[0] is JsonValue least && pair[1] is JsonValue change
            && least.TryGetValue(out int inARow) && change.TryGetValue(out int kinds)) rules[level] = new(inARow, kinds);
    }
}
