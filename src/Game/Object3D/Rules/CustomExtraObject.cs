using System.Globalization;
using System.Text.Json;

namespace Trillium.Object3D;

/// <summary>Rules for the percentage of pieces with a cover or a link. Levels count from 1.</summary>
sealed class CustomExtraObject : LevelRule<CustomExtraObject>
{
    public const string RootKey = "extraObject";

    /// <summary>Each group contains the percentages for one level. The levels of this rule use the groups in turn.</summary>
    readonly List<IReadOnlyList<ExtraObjectShare>> groups = [];

    CustomExtraObject(string key) : base(key) { }

    /// <summary>Returns null for a rule without values of its own, even if it has child rules, unless it is the root.</summary>
    public static CustomExtraObject? CreateCustomExtraObjectFromJson(string key, JsonElement data)
    {
        var rule = new CustomExtraObject(key);
        rule.Read(data, rule.TryReadValue, CreateCustomExtraObjectFromJson);
        return key == RootKey || rule.groups.Count > 0 ? rule : null;
    }

    /// <summary>Returns the percentages of pieces with each kind of obstacle.</summary>
    public IReadOnlyList<ExtraObjectShare> GetExtraObjectTypesByLevel(int level) => GetValue(level, rule => rule.groups) ?? [];

    bool TryReadValue(string name, JsonElement value)
    {
        if (name != "extraObjectPercent") return false;
        // A list of lists contains several groups; any other value is one group.
        var isListOfLists = value.ValueKind == JsonValueKind.Array && value.GetArrayLength() > 0
            && value.EnumerateArray().All(group => group.ValueKind == JsonValueKind.Array);
        groups.AddRange(isListOfLists ? value.EnumerateArray().Select(ReadGroup) : [ReadGroup(value)]);
        return true;
    }

    static IReadOnlyList<ExtraObjectShare> ReadGroup(JsonElement group) =>
        MergeAndSort(SplitWords(group).Select(ReadShare).OfType<ExtraObjectShare>());

    /// <summary>Reads a text such as "Hidden-20": 20 percent of the pieces have a cover. Returns null if it is invalid.</summary>
    static ExtraObjectShare? ReadShare(string word)
    {
        var parts = word.Replace(" ", "").Split('-');
        return parts.Length >= 2 && ExtraObjectTypeExtensions.Convert(parts[0]) is { } kind
            && float.TryParse(parts[1], CultureInfo.InvariantCulture, out var percent) && percent > 0 ? new(kind, percent) : null;
    }

    /// <summary>Adds up the percentages of each kind of obstacle, up to its limit. Covers come first.</summary>
    static IReadOnlyList<ExtraObjectShare> MergeAndSort(IEnumerable<ExtraObjectShare> shares) =>
    [
        .. from share in shares
           group share.Percent by share.Kind into kindGroup
           orderby kindGroup.Key descending
           select new ExtraObjectShare(kindGroup.Key, Math.Min(kindGroup.Sum(), kindGroup.Key.LimitPercent())),
    ];
}
