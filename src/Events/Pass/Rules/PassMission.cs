namespace Trillium.Events;

/// <summary>A task between two checkpoints: to win a number of steps or of stars.</summary>
/// <param name="Item">Item to collect; empty if the steps of won levels count.</param>
public readonly record struct PassMission(int Count, string Item = "")
{
    /// <summary>Item of missions that require stars, which players earn in won levels.</summary>
    public const string Star = "star";

    public bool RequiresStars => Item == Star;
}
