using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Trillium.Engine;

namespace Trillium.Sync;

/// <summary>Three-way merge of the progress on two devices. A value that only one side has changed is taken from that side. If both have changed it,
/// the changes are combined where possible, for example by adding them up.</summary>
/// <param name="commonBase">The last common snapshot; null if it is unknown. Amounts are then merged with the counters of both snapshots. For changes
/// made before these existed, and for gardens that were never the same, the higher amount is taken, so spent coins may come back.</param>
/// <param name="getRule">Returns the rule with which a stored value was declared.</param>
/// <param name="getInitialCount">Returns how many a new player has, such as boosters. The common snapshot lacks boosters that the game did not have
/// then. Null if new players have nothing.</param>
public sealed class GardenMerge(GardenSnapshot? commonBase, Func<string, StorageRule?> getRule, Func<string, int>? getInitialCount = null)
{
    /// <summary>Field of a live event's season that contains its settings.</summary>
    const string SeasonSettingsField = "Config";

    /// <summary>Keys of counts, such as coins, that would become negative if the changes of both devices were added up.</summary>
    public HashSet<string> OverspentKeys { get; } = [];

    public GardenSnapshot Merge(GardenSnapshot local, GardenSnapshot remote)
    {
        var (ahead, behind) = local.Level >= remote.Level ? (local, remote) : (remote, local);
        var values = new Dictionary<string, string>();
        foreach (var key in ahead.Values.Keys.Union(behind.Values.Keys))
            if (Merge(key, ahead, behind) is { } merged) values[key] = merged;
        return new(values);
    }

    /// <summary>Merges one value. If only one side has changed it, keeps that side's exact text: another format would count as a change and restart
    /// the game.</summary>
    string? Merge(string key, GardenSnapshot aheadGarden, GardenSnapshot behindGarden)
    {
        var (original, ahead, behind) =
            (commonBase?.Values.GetValueOrDefault(key), aheadGarden.Values.GetValueOrDefault(key), behindGarden.Values.GetValueOrDefault(key));
        var rule = getRule(key) ?? new(StorageScope.Account);
        if (rule.FollowedKey is { } followedKey)
        {
            var (aheadFollowed, behindFollowed) = (aheadGarden.Values.GetValueOrDefault(followedKey), behindGarden.Values.GetValueOrDefault(followedKey));
            if (aheadFollowed != behindFollowed) return Merge(followedKey, aheadGarden, behindGarden) == behindFollowed ? behind : ahead;
            // Both devices have begun anew: what they had in common before means nothing now.
            if (aheadFollowed != commonBase?.Values.GetValueOrDefault(followedKey)) original = null;
        }
        if (behind == original) return ahead;
        if (ahead == original) return behind;
        if (rule.Scope == StorageScope.Count && ParseNumber(ahead) is { } one && ParseNumber(behind) is { } other)
        {
            var commonAmount = commonBase is not null ? ParseNumber(original) ?? getInitialCount?.Invoke(key) ?? 0
                : !aheadGarden.HasCommonDevices(behindGarden) ? Math.Min(one, other)
                : Math.Max(0, Math.Min(aheadGarden.GetCommonAmount(key, behindGarden), behindGarden.GetCommonAmount(key, aheadGarden)));
            return FormatValue(AddChanges(key, commonAmount, one, other));
        }
        if (ahead == behind) return ahead;
        if (rule.Scope == StorageScope.Pieces && ParsePieces(ahead) is { } first && ParsePieces(behind) is { } second) return Merge(first, second);
        var (aheadValue, behindValue) = (ParseValue(ahead), ParseValue(behind));
        // The levels of mini games are characters: the higher text has the higher level.
        if (aheadValue?.GetValueKind() == JsonValueKind.String && behindValue?.GetValueKind() == JsonValueKind.String)
            return string.CompareOrdinal(ahead, behind) > 0 ? ahead : behind;
        return FormatValue(Merge(ParseValue(original), aheadValue, behindValue));
    }

    long AddChanges(string key, long original, long one, long other)
    {
        var sum = one + other - original;
        if (sum < 0) OverspentKeys.Add(key);
        return Math.Clamp(sum, 0, int.MaxValue);
    }

    /// <param name="name">Name of the record's field with these values; null if they are not in a record.</param>
    static JsonNode? Merge(JsonNode? original, JsonNode? ahead, JsonNode? behind, string? name = null)
    {
        if (JsonNode.DeepEquals(behind, original)) return ahead;
        if (JsonNode.DeepEquals(ahead, original)) return behind;
        return (ahead, behind) switch
        {
            // Devices with different settings may both have begun a season. A mixture could have the checkpoints of both.
            _ when name == SeasonSettingsField => ahead ?? behind,
            (JsonObject one, JsonObject other) => new JsonObject(one.Select(field => field.Key).Union(other.Select(field => field.Key))
                .Select(key => KeyValuePair.Create(key, Merge((original as JsonObject)?[key], one[key], other[key], key)?.DeepClone()))
                .Where(field => field.Value is not null)),
            (JsonArray one, JsonArray other) => Merge(original as JsonArray ?? [], one, other),
            (JsonValue one, JsonValue other) when one.TryGetValue(out long first) && other.TryGetValue(out long second) => Math.Max(first, second),
            (JsonValue one, JsonValue other) when one.TryGetValue(out bool first) && other.TryGetValue(out bool second) => first || second,
            // Texts in records, such as the date on which a race began, must fit the other fields.
            _ => ahead ?? behind,
        };
    }

    static JsonArray Merge(JsonArray original, JsonArray one, JsonArray other)
    {
        var kept = RemoveEach(one, RemoveEach(original, other));
        var added = RemoveEach(RemoveEach(other, original), RemoveEach(one, original));
        return [.. kept.Concat(added).Select(each => each?.DeepClone())];
    }

    /// <summary>Returns a copy of the list without one equal element for each of <paramref name="removed"/>.</summary>
    static List<JsonNode?> RemoveEach(IEnumerable<JsonNode?> list, IEnumerable<JsonNode?> removed)
    {
        var remaining = list.ToList();
        foreach (var each in removed)
            if (remaining.FindIndex(other => JsonNode.DeepEquals(each, other)) is >= 0 and var index) remaining.RemoveAt(index);
        return remaining;
    }

    static string Merge(long[] one, long[] other) =>
        string.Join(',',
            Enumerable.Range(0, Math.Max(one.Length, other.Length)).Select(i => one.ElementAtOrDefault(i) | other.ElementAtOrDefault(i)));

    /// <summary>Parses the collected pieces: a bit mask for each picture. Returns null if the text is not valid.</summary>
    static long[]? ParsePieces(string? text)
    {
        var pictures = text?.Split(',').Select(ParseNumber).ToArray();
        return pictures is not null && Array.TrueForAll(pictures, pieces => pieces is >= 0 and <= int.MaxValue)
            ? Array.ConvertAll(pictures, pieces => pieces!.Value) : null;
    }

    static long? ParseNumber(string? text) =>
        long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : null;

    static JsonNode? ParseValue(string? text)
    {
        if (ParseNumber(text) is { } number) return number;
        try
        {
            if (text is ['{' or '[', ..]) return JsonNode.Parse(text);
        }
        catch (JsonException)
        {
            // Not JSON: treat it as plain text.
        }
        return text;
    }

    static string? FormatValue(JsonNode? merged) => merged is JsonValue value && value.TryGetValue(out string? text) ? text : merged?.ToJsonString();
}
