namespace Trillium.Ads;

/// <summary>Whether a format uses more than its main ad unit, and which, from the dearest to the cheapest.</summary>
sealed record AdUnitConfig(bool IsEnabled, IReadOnlyList<string> Priority)
{
    public static readonly AdUnitConfig Off = new(false, []);
}
