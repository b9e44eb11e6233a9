using System.Text.Json;

namespace Trillium.Object3D;

/// <summary>Base class of rules that apply to some levels. A rule may contain child rules: the first of them that matches a level applies instead. If
/// a rule has several values, its levels use them in turn.</summary>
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

    /// <summary>Reads all members of a JSON object in their order: each is a value or a child rule.</summary>
    /// <param name="tryReadValue">Reads a value of this rule. Returns false if the member is no value but a child rule.</param>
    /// <param name="readChild">Reads a child rule. Returns null if required values are missing.</param>
    protected void Read(JsonElement data, Func<string, JsonElement, bool> tryReadValue, Func<string, JsonElement, TRule?> readChild)
    {
        if (data.ValueKind != JsonValueKind.Object) return;
        foreach (var member in data.EnumerateObject())
            if (!tryReadValue(member.Name, member.Value) && readChild(member.Name, member.Value) is { } child) children.Add(child);
    }

    /// <summary>Splits a JSON value into words. The value may be a word, a text with separators, or an array of these.</summary>
    protected static IEnumerable<string> SplitWords(JsonElement value) => value.ValueKind == JsonValueKind.Array
        ? value.EnumerateArray().SelectMany(SplitWords)
        : value.ToString().Split(separators, StringSplitOptions.RemoveEmptyEntries);
}
