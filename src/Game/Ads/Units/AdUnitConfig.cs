namespace Trillium.Ads;

/// <summary>Settings for a format's additional ad units. Their names are sorted from the highest minimum price down.</summary>
sealed record AdUnitConfig(bool IsEnabled, IReadOnlyList<string> Priority)
{
    public static readonly AdUnitConfig Off = new(false, []);
}
