using System.Text.Json.Nodes;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Rules that change the number of tile kinds after several wins or losses in a row. As text: {"level": {"5": {"streak": [2, 1]}, "from10":
/// {"streak": [3, 2]}}} changes it by 1 on level 5 after two in a row, and by 2 from level 10 on after three.</summary>
sealed class Streak
{
    readonly record struct Rule(int MinInARow, int Change);

    readonly Dictionary<int, Rule> singleLevels = [];
    readonly SortedDictionary<int, Rule> ranges = [];

    public static Streak Parse(string text) => ConfigLoader.Load(text, new Streak(), root => new Streak(root));

    Streak() { }

    Streak(JsonNode root)
    {
        foreach (var (key, value) in root["level"]?.AsObject() ?? [])
        {
            if (value is not JsonObject rules) continue;
            var isFrom = key.Contains("from");
            if (!int.TryParse(key.Replace("from", ""), out var level)) continue;
            Add(isFrom ? ranges : singleLevels, level, rules);
            if (!isFrom) continue;
            // A range may hold rules of its own for single levels.
            foreach (var (inner, exception) in rules)
                if (int.TryParse(inner, out var singleLevel) && exception is JsonObject singleRule) Add(singleLevels, singleLevel, singleRule);
        }
    }

    /// <param name="level">Counted from 1.</param>
    /// <param name="inARow">Current number of wins or losses in a row.</param>
    public int ChangeFor(int level, int inARow)
    {
        // A rule for a single level overrides those for ranges, even if too few were won or lost in a row.
        if (!singleLevels.TryGetValue(level, out var rule)) rule = ranges.LastOrDefault(range => range.Key <= level).Value;
        return inARow >= rule.MinInARow ? rule.Change : 0;
    }

    static void Add(IDictionary<int, Rule> rules, int level, JsonObject rule)
    {
        if (rule["streak"] is JsonArray { Count: >= 2 } pair && pair[0] is JsonValue least && pair[1] is JsonValue change
            && least.TryGetValue(out int inARow) && change.TryGetValue(out int kinds)) rules[level] = new(inARow, kinds);
    }
}
