namespace Trillium.Events;

/// <summary>Something to be done on the way to a check point.</summary>
/// <param name="Item">What has to be brought, or nothing where the steps of won levels are counted.</param>
public readonly record struct PassMission(int Count, string Item = "")
{
    /// <summary>The combos of won levels bring them.</summary>
    public const string Star = "star";

    public bool AsksForStars => Item == Star;
}
