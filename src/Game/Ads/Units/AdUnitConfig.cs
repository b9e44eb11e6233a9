namespace Trillium.Ads;

/// <summary>Whether a format uses more ad units than its main one, and the names of these, from the highest minimum price down.</summary>
sealed record AdUnitConfig(bool IsEnabled, IReadOnlyList<string> Priority)
{
    public static readonly AdUnitConfig Off = new(false, []);
}
