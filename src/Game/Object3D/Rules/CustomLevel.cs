using System.Globalization;
using System.Text.Json;

namespace Trillium.Object3D;

/// <summary>Rules for the number of triples and the time of the practice games on the 3D table. Levels count from 1.</summary>
sealed class CustomLevel : LevelRule<CustomLevel>
{
    public const string RootKey = "level";

    int[] tripleCounts = [];
    int[] timeLimits = [];

    CustomLevel(string key) : base(key) { }

    /// <summary>Returns null for a rule that lacks the number of triples or the time, unless it is the root.</summary>
    public static CustomLevel? CreateCustomLevelFromJson(string key, JsonElement data)
    {
        var rule = new CustomLevel(key);
        rule.Read(data, rule.TryReadValue, CreateCustomLevelFromJson);
        return key == RootKey || (rule.tripleCounts.Length > 0 && rule.timeLimits.Length > 0) ? rule : null;
    }

    /// <summary>Returns the number of triples on a level; 0 if no rule defines it.</summary>
    public int GetObjectCountByLevel(int level) => GetValue(level, rule => rule.tripleCounts);

    /// <summary>Returns the time for a level in seconds; 0 if no rule defines it.</summary>
    public int GetTimeByLevel(int level) => GetValue(level, rule => rule.timeLimits);

    /// <summary>Returns false if the member is a child rule. Throws if a value is invalid.</summary>
    bool TryReadValue(string name, JsonElement value)
    {
        if (name == "count") tripleCounts = ReadNumbers(value);
        else if (name == "time") timeLimits = ReadNumbers(value);
        else return false;
        return true;
    }

    static int[] ReadNumbers(JsonElement value) =>
        [.. SplitWords(value).Select(word => (int)Math.Round(decimal.Parse(word, NumberStyles.Float, CultureInfo.InvariantCulture)))];
}
