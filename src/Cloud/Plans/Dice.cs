namespace Trillium.Cloud;

/// <summary>Chance that comes from the moment alone, so that the same moments bring the same town.</summary>
static class Dice
{
    public static Random Of(Store store) => new(store.NextStamp.GetHashCode());
}
