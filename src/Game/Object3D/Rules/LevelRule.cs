using System.Text.Json;

namespace Trillium.Object3D;

/// <summary>A rule holds further ones for fewer levels, and the innermost that holds for a level answers. Where it has several answers its
/// levels take turns.</summary>
abstract class LevelRule<TRule>(string key) where TRule : LevelRule<TRule>
{
    static readonly char[] separators = [',', '/', '?', ';', ':', '"', '!', '@', '#', '$', '%'];

    readonly CustomLevelCondition condition = CustomLevelCondition.CreateFrom(key);
    readonly List<TRule> children = [];

    /// <param name="level">As the player sees it, from 1.</param>
    protected T? Answer<T>(int level, Func<TRule, IReadOnlyList<T>> list)
    {
        if (children.FirstOrDefault(child => child.condition.IsCorrectCondition(level)) is { } child) return child.Answer(level, list);
        var answers = list((TRule)this);
        return answers.Count == 0 ? default : answers[condition.GetIndexByLevel(level) % answers.Count];
    }

    /// <summary>Takes over all that stands in it, in its order.</summary>
    /// <param name="take">Reads an answer; false when the name is none, so that a further rule stands under it.</param>
    /// <param name="create">Reads a further rule; null when it says nothing.</param>
    protected void Read(JsonElement data, Func<string, JsonElement, bool> take, Func<string, JsonElement, TRule?> create)
    {
        if (data.ValueKind != JsonValueKind.Object) return;
        foreach (var member in data.EnumerateObject())
            if (!take(member.Name, member.Value) && create(member.Name, member.Value) is { } child) children.Add(child);
    }

    /// <summary>All that a value lists, be it one word, several in a text, or a list of them.</summary>
    protected static IEnumerable<string> Words(JsonElement value) => value.ValueKind == JsonValueKind.Array
        ? value.EnumerateArray().SelectMany(Words)
        : value.ToString().Split(separators, StringSplitOptions.RemoveEmptyEntries);
}
