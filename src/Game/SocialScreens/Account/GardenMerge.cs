using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>Joins what was played on two devices since both had the same garden. What only one side has changed holds. Where both did, gains and
/// losses of a count add up, pieces stay that either has found, lists have what either has added and lack what either has taken away, records are
/// joined field by field, of other numbers the higher one stays, and so does a flag that either has set. All else comes from the side with the
/// higher level.</summary>
/// <param name="common">Null where nobody knows it any more: then nothing is lost, and what was spent may come back.</param>
/// <param name="fateOf">How the value under a key was declared.</param>
public sealed class Joining(Garden? common, Func<string, Fate?> fateOf)
{
    /// <summary>The keys of what both devices have spent, more than there was.</summary>
    public HashSet<string> SpentTwice { get; } = [];

    public Garden Join(Garden here, Garden there)
    {
        var (ahead, behind) = here.Level >= there.Level ? (here, there) : (there, here);
        var values = new Dictionary<string, string>();
        foreach (var key in ahead.Values.Keys.Union(behind.Values.Keys))
            if (Join(key, ahead.Values.GetValueOrDefault(key), behind.Values.GetValueOrDefault(key)) is { } joined) values[key] = joined;
        return new(values);
    }

    /// <summary>What only one side has changed stays letter by letter as it is, for the game is built anew wherever anything differs.</summary>
    string? Join(string key, string? ahead, string? behind)
    {
        var former = common?.Values.GetValueOrDefault(key);
        if (behind == former) return ahead;
        if (ahead == former) return behind;
        if (common is not null && fateOf(key) == Fate.Count && Number(ahead) is { } one && Number(behind) is { } other)
            return Write(Add(key, Number(former) ?? 0, one, other));
        if (ahead == behind) return ahead;
        return fateOf(key) == Fate.Pieces && Pieces(ahead) is { } first && Pieces(behind) is { } second ? Join(first, second)
            : Write(Join(Read(former), Read(ahead), Read(behind)));
    }

    long Add(string key, long former, long one, long other)
    {
        var sum = one + other - former;
        if (sum < 0) SpentTwice.Add(key);
        return Math.Clamp(sum, 0, int.MaxValue);
    }

    static JsonNode? Join(JsonNode? former, JsonNode? ahead, JsonNode? behind)
    {
        if (JsonNode.DeepEquals(behind, former)) return ahead;
        if (JsonNode.DeepEquals(ahead, former)) return behind;
        return (ahead, behind) switch
        {
            (JsonObject one, JsonObject other) => new JsonObject(one.Select(field => field.Key).Union(other.Select(field => field.Key))
                .Select(key => KeyValuePair.Create(key, Join((former as JsonObject)?[key], one[key], other[key])?.DeepClone()))
                .Where(field => field.Value is not null)),
            (JsonArray one, JsonArray other) => Join(former as JsonArray ?? [], one, other),
            (JsonValue one, JsonValue other) when one.TryGetValue(out long first) && other.TryGetValue(out long second) => Math.Max(first, second),
            (JsonValue one, JsonValue other) when one.TryGetValue(out bool first) && other.TryGetValue(out bool second) => first || second,
            _ => ahead ?? behind,
        };
    }

    static JsonArray Join(JsonArray former, JsonArray one, JsonArray other)
    {
        var kept = Without(one, Without(former, other));
        var added = Without(Without(other, former), Without(one, former));
        return [.. kept.Concat(added).Select(each => each?.DeepClone())];
    }

    /// <summary>Each of some takes one away that is equal to it.</summary>
    static List<JsonNode?> Without(IEnumerable<JsonNode?> all, IEnumerable<JsonNode?> some)
    {
        var left = all.ToList();
        foreach (var each in some)
            if (left.FindIndex(other => JsonNode.DeepEquals(each, other)) is >= 0 and var found) left.RemoveAt(found);
        return left;
    }

    static string Join(long[] one, long[] other) =>
        string.Join(',', Enumerable.Range(0, Math.Max(one.Length, other.Length)).Select(i => one.ElementAtOrDefault(i) | other.ElementAtOrDefault(i)));

    /// <summary>Null where the text makes no sense.</summary>
    static long[]? Pieces(string? text)
    {
        var pictures = text?.Split(',').Select(Number).ToArray();
        return pictures is not null && Array.TrueForAll(pictures, pieces => pieces is >= 0 and <= int.MaxValue)
            ? Array.ConvertAll(pictures, pieces => pieces!.Value) : null;
    }

    static long? Number(string? text) =>
        long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : null;

    static JsonNode? Read(string? text)
    {
        if (Number(text) is { } number) return number;
        try
        {
            if (text is ['{' or '[', ..]) return JsonNode.Parse(text);
        }
        catch (JsonException)
        {
            // It is a text like any other.
        }
        return text;
    }

    static string? Write(JsonNode? joined) => joined is JsonValue value && value.TryGetValue(out string? text) ? text : joined?.ToJsonString();
}
