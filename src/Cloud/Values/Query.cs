namespace Trillium.Cloud;

/// <summary>Documents of one collection. Those without a field that is compared or ordered by are left out; equal places follow the id.</summary>
public sealed record Query(string Collection)
{
    public IReadOnlyList<Condition> Conditions { get; init; } = [];
    public IReadOnlyList<Order> Orders { get; init; } = [];
    public int? Limit { get; init; }

    /// <summary>Goes on behind this document, by the values that it has here.</summary>
    public Document? After { get; init; }

    public Query Where(string field, Comparison comparison, object? value) => this with { Conditions = [.. Conditions, new(field, comparison, value)] };
    public Query OrderBy(string field, bool isDescending = false) => this with { Orders = [.. Orders, new(field, isDescending)] };
}
