using System.Text.RegularExpressions;

namespace Trillium.Cloud;

/// <summary>Documents of one collection. Those without a field that is compared or ordered by are left out; equal places follow the id.
/// Without an order, one that asks for more or less than a value follows that field.</summary>
public sealed partial record Query(string Collection)
{
    public IReadOnlyList<Condition> Conditions { get; init; } = [];
    public IReadOnlyList<Order> Orders { get; init; } = [];
    public int? Limit { get; init; }

    /// <summary>Goes on behind this document, by the values that it has here.</summary>
    public Document? After { get; init; }

    public Query Where(string field, Comparison comparison, object? value) =>
        this with { Conditions = [.. Conditions, new(field, comparison, value)] };
    public Query Where(string field, object? value) => Where(field, Comparison.Equal, value);
    public Query OrderBy(string field, bool isDescending = false) => this with { Orders = [.. Orders, new(field, isDescending)] };

    internal IReadOnlyList<Order> Sorting => Orders.Count > 0 ? Orders
        : Conditions.FirstOrDefault(condition => condition.Comparison > Comparison.NotEqual) is { } range ? [new(range.Field, false)] : [];

    /// <summary>Whether a document may belong to the answer: it has every value that must be equal.</summary>
    internal bool MayHold(Fields fields) =>
        Conditions.All(condition => condition.Comparison != Comparison.Equal || Equals(Plain(fields.Find(condition.Field)), Plain(condition.Value)));

    internal static bool IsName(string name) => Name().IsMatch(name);

    static object? Plain(object? value) => value is int whole ? (long)whole : value;

    [GeneratedRegex(@"\A[A-Za-z0-9_]{1,60}(\.[A-Za-z0-9_]{1,60}){0,5}\z")]
    private static partial Regex Name();
}
