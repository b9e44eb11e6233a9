namespace Trillium.Ads;

/// <summary>Whether a format uses further ad units in addition to its main one, and which, from the highest price down.</summary>
sealed record AdUnitConfig(bool IsEnabled, IReadOnlyList<string> Priority)
{
    public static readonly AdUnitConfig Off = new(false, []);
}
