using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Trillium.SocialScreens;

/// <summary>Joins what was played on two devices since both had the same garden. What only one side has changed holds. Where both did, records
/// are joined field by field, lists have what either side has added and not taken away, both changes of a count count, and of other numbers the
/// higher one stays, and what either has found or obtained. All else comes from the side with the higher level.</summary>
public static class Joining
{
    /// <param name="common">Null where nobody knows what both had in common: then nothing is lost, and what was spent may come back.</param>
    /// <param name="isCount">Whether what is earned and spent lies under a key.</param>
    public static Garden Join(Garden? common, Garden here, Garden there, Func<string, bool> isCount)
    {
        var (ahead, behind) = here.Level >= there.Level ? (here, there) : (there, here);
        var values = new Dictionary<string, string>();
        foreach (var key in ahead.Values.Keys.Union(behind.Values.Keys))
            if (Join(Text(common, key), Text(ahead, key), Text(behind, key), common is not null && isCount(key)) is { } joined) values[key] = joined;
        return new(values);
    }

    static string? Text(Garden? side, string key) => side?.Values.GetValueOrDefault(key);

    /// <summary>What only one side has changed stays letter by letter as it is: home is built anew wherever anything differs.</summary>
    static string? Join(string? common, string? ahead, string? behind, bool isCount) =>
        behind == common || (ahead == behind && !isCount) ? ahead
        : ahead == common ? behind
        : Join(Read(common), Read(ahead), Read(behind), isCount) is { } joined ? Write(joined) : null;

    static JsonNode? Join(JsonNode? common, JsonNode? ahead, JsonNode? behind, bool isCount)
    {
        if (JsonNode.DeepEquals(behind, common) || (!isCount && JsonNode.DeepEquals(ahead, behind))) return ahead;
        if (JsonNode.DeepEquals(ahead, common)) return behind;
        switch (ahead, behind)
        {
            case (JsonObject one, JsonObject other):
                return new JsonObject(one.Select(field => field.Key).Union(other.Select(field => field.Key))
                    .Select(key => KeyValuePair.Create(key, Join((common as JsonObject)?[key], one[key], other[key], isCount)?.DeepClone()))
                    .Where(field => field.Value is not null));
            case (JsonArray one, JsonArray other):
                var former = common as JsonArray ?? [];
                return new JsonArray([.. Without(one, Without(former, other)).Concat(Without(other, [.. former, .. one])).Select(each => each?.DeepClone())]);
            case (JsonValue one, JsonValue other) when one.TryGetValue(out long first) && other.TryGetValue(out long second):
                return isCount ? Math.Max(0, first + second - (common is JsonValue value && value.TryGetValue(out long before) ? before : 0)) : Math.Max(first, second);
            case (JsonValue one, JsonValue other) when one.TryGetValue(out bool first) && other.TryGetValue(out bool second):
                return first || second;
            case (JsonValue one, JsonValue other) when MarksOf(one) is { } first && MarksOf(other) is { } second:
                return string.Join(',', Enumerable.Range(0, Math.Max(first.Length, second.Length)).Select(i => first.ElementAtOrDefault(i) | second.ElementAtOrDefault(i)));
            default:
                return ahead ?? behind;
        }
    }

    static List<JsonNode?> Without(IEnumerable<JsonNode?> all, IEnumerable<JsonNode?> some)
    {
        var left = all.ToList();
        foreach (var each in some)
            if (left.FindIndex(other => JsonNode.DeepEquals(each, other)) is >= 0 and var found) left.RemoveAt(found);
        return left;
    }

    /// <summary>Numbers in a row, whose bits are what the player has found.</summary>
    static int[]? MarksOf(JsonValue value)
    {
        var marks = new List<int>();
        if (!value.TryGetValue(out string? text) || !text.Contains(',')) return null;
        foreach (var word in text.Split(','))
            if (int.TryParse(word, CultureInfo.InvariantCulture, out var mark)) marks.Add(mark);
            else return null;
        return [.. marks];
    }

    static JsonNode? Read(string? text)
    {
        if (text is null) return null;
        if (long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)) return number;
        try
        {
            if (text.StartsWith('{') || text.StartsWith('[')) return JsonNode.Parse(text);
        }
        catch (JsonException)
        {
            // It is a text like any other.
        }
        return text;
    }

    static string Write(JsonNode joined) => joined is JsonValue value && value.TryGetValue(out string? text) ? text : joined.ToJsonString();
}
