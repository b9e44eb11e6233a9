using System.Text.RegularExpressions;

namespace Trillium.Cloud;

/// <summary>Selects documents of one collection. Leaves out documents that lack a compared or sorted field, and sorts equal ones by id. Without an
/// order, sorts by the field of the first range condition.</summary>
public sealed partial record Query(string Collection)
{
    public IReadOnlyList<Condition> Conditions { get; init; } = [];
    public IReadOnlyList<Order> Orders { get; init; } = [];
    public int? Limit { get; init; }

    /// <summary>If set, only documents after this one are returned.</summary>
    public Document? After { get; init; }

    public Query Where(string field, Comparison comparison, object? value) =>
        this with { Conditions = [.. Conditions, new(field, comparison, value)] };
    public Query Where(string field, object? value) => Where(field, Comparison.Equal, value);
    public Query OrderBy(string field, bool isDescending = false) => this with { Orders = [.. Orders, new(field, isDescending)] };

    internal IReadOnlyList<Order> EffectiveOrders => Orders.Count > 0 ? Orders
        : Conditions.FirstOrDefault(condition => condition.Comparison > Comparison.NotEqual) is { } range ? [new(range.Field, false)] : [];

    /// <summary>Whether a document with these fields may match. Checks only conditions for equality.</summary>
    internal bool MayMatch(Fields fields) =>
        Conditions.All(condition => condition.Comparison != Comparison.Equal
            || Equals(Normalize(fields.Find(condition.Field)), Normalize(condition.Value)));

    internal static bool IsFieldPath(string path) => FieldPath().IsMatch(path);

    static object? Normalize(object? value) => value is int integer ? (long)integer : value;

    [GeneratedRegex(@"\A[A-Za-z0-9_]{1,60}(\.[A-Za-z0-9_]{1,60}){0,5}\z")]
    private static partial Regex FieldPath();
}
