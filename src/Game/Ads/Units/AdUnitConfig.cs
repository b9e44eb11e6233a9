namespace Trillium.Ads;

/// <summary>Settings for a format's additional ad units: whether they are used, and their names in order of priority.</summary>
sealed record AdUnitConfig(bool IsEnabled, IReadOnlyList<string> Priority)
{
    public static readonly AdUnitConfig MainOnly = new(false, []);
}
