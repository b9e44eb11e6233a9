using System.Text.Json;

namespace Trillium.Object3D;

/// <summary>A rule may contain child rules for some of its levels; the innermost rule that matches a level applies. If it has several values, its
/// levels use them in turn.</summary>
abstract class LevelRule<TRule>(string key) where TRule : LevelRule<TRule>
{
    static readonly char[] separators = [',', '/', '?', ';', ':', '"', '!', '@', '#', '$', '%'];

    readonly CustomLevelCondition condition = CustomLevelCondition.CreateFrom(key);
    readonly List<TRule> children = [];

    /// <param name="level">Counted from 1.</param>
    protected T? GetValue<T>(int level, Func<TRule, IReadOnlyList<T>> getValues)
    {
        if (children.FirstOrDefault(child => child.condition.IsCorrectCondition(level)) is { } child) return child.GetValue(level, getValues);
        var values = getValues((TRule)this);
        return values.Count == 0 ? default : values[condition.GetIndexByLevel(level) % values.Count];
    }

    /// <summary>Reads all members in their order.</summary>
    /// <param name="take">Reads a value of this rule. Returns false if the member is a child rule.</param>
    /// <param name="create">Reads a child rule; null if it has no values.</param>
    protected void Read(JsonElement data, Func<string, JsonElement, bool> take, Func<string, JsonElement, TRule?> create)
    {
        if (data.ValueKind != JsonValueKind.Object) return;
        foreach (var member in data.EnumerateObject())
            if (!take(member.Name, member.Value) && create(member.Name, member.Value) is { } child) children.Add(child);
    }

    /// <summary>Splits a value into words. It may be a word, a text with separators, or an array of these.</summary>
    protected static IEnumerable<string> SplitWords(JsonElement value) => value.ValueKind == JsonValueKind.Array
        ? value.EnumerateArray().SelectMany(SplitWords)
        : value.ToString().Split(separators, StringSplitOptions.RemoveEmptyEntries);
}
