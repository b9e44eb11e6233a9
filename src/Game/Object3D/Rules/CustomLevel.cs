using System.Globalization;
using System.Text.Json;

namespace Trillium.Object3D;

/// <summary>How many triples a level has, and for how long.</summary>
sealed class CustomLevel : LevelRule<CustomLevel>
{
    public const string Root = "level";

    int[] counts = [];
    int[] times = [];

    CustomLevel(string key) : base(key) { }

    /// <summary>Null for a rule that lacks one of the two; only the root may leave it to others.</summary>
    public static CustomLevel? CreateCustomLevelFromJson(string key, JsonElement data)
    {
        var rule = new CustomLevel(key);
        rule.Read(data, rule.Take, CreateCustomLevelFromJson);
        return key == Root || (rule.counts.Length > 0 && rule.times.Length > 0) ? rule : null;
    }

    /// <summary>0 where no rule says it.</summary>
    public int GetObjectCountByLevel(int level) => Answer(level, rule => rule.counts);

    /// <summary>In seconds; 0 where no rule says it.</summary>
    public int GetTimeByLevel(int level) => Answer(level, rule => rule.times);

    bool Take(string name, JsonElement value)
    {
        if (name == "count") counts = Numbers(value);
        else if (name == "time") times = Numbers(value);
        else return false;
        return true;
    }

    static int[] Numbers(JsonElement value) =>
        [.. Words(value).Select(word => (int)Math.Round(decimal.Parse(word, NumberStyles.Float, CultureInfo.InvariantCulture)))];
}
