using System.Text.Json.Nodes;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Rules that add tile kinds after several wins in a row, or remove some after losses. Example: {"level": {"5": {"streak": [2, 1]},
/// "from10": {"streak": [3, 2]}}} adds or removes 1 on level 5 after two in a row, and 2 from level 10 on after three.</summary>
sealed class Streak
{
    const string SettingNames = "WinStreak or LoseStreak";

    readonly record struct Rule(int MinInARow, int KindCountChange);

    readonly Dictionary<int, Rule> levelRules = [];
    readonly SortedDictionary<int, Rule> rangeRules = [];

    public static Streak Parse(string text) => ConfigLoader.Load(text, SettingNames, new Streak(), root => new Streak(root));

    Streak() { }

    Streak(JsonNode root)
    {
        ConfigLoader.WarnUnknown(SettingNames, root, "level");
        foreach (var (key, value) in root["level"]?.AsObject() ?? [])
        {
            var isRange = key.Contains("from");
            if (value is not JsonObject rules || !int.TryParse(key.Replace("from", ""), out var level))
            {
                FirebaseRemoteConfigMgr.WarnIgnored(SettingNames, $"the rule \"{key}\" must be written like \"from5\": {{ \"streak\": [2, 3] }}");
                continue;
            }
            Add(isRange ? rangeRules : levelRules, level, rules);
            if (!isRange) continue;
            // A range may contain different rules for some of its levels.
            foreach (var (innerKey, innerRule) in rules)
                if (int.TryParse(innerKey, out var singleLevel) && innerRule is JsonObject singleRule) Add(levelRules, singleLevel, singleRule);
        }
    }

    /// <summary>Returns how many tile kinds to add after wins, or to remove after losses.</summary>
    /// <param name="level">Counted from 1.</param>
    /// <param name="countInARow">Current number of wins or losses in a row.</param>
    public int GetKindCountChange(int level, int countInARow)
    {
        // A rule for a single level overrides those for ranges.
        if (!levelRules.TryGetValue(level, out var rule)) rule = rangeRules.LastOrDefault(range => range.Key <= level).Value;
        return countInARow >= rule.MinInARow ? rule.KindCountChange : 0;
    }

    static void Add(IDictionary<int, Rule> rules, int level, JsonObject rule)
    {
        if (rule["streak"] is JsonArray { Count: >= 2 } pair && pair[0] is JsonValue minimum && pair[1] is JsonValue change
            && minimum.TryGetValue(out int minInARow) && change.TryGetValue(out int kindCountChange)) rules[level] = new(minInARow, kindCountChange);
        else if (!rule.Any(inner => inner.Value is JsonObject))
            FirebaseRemoteConfigMgr.WarnIgnored(SettingNames, $"the rule for level {level} has no \"streak\" such as [2, 3]");
    }
}
