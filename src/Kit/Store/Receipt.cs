namespace Trillium.Kit;

/// <summary>What a purchase has changed.</summary>
/// <param name="Id">Nobody gets the same purchase twice.</param>
/// <param name="Counts">How many of each stock it brought, by the key under which that is stored.</param>
/// <param name="Marks">All other values that it has changed, as they stood after it.</param>
public sealed record Receipt(string Id, Dictionary<string, int> Counts, Dictionary<string, string> Marks);
