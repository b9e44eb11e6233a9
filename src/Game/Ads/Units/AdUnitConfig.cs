namespace Trillium.Ads;

/// <summary>Settings for the ad units that a format can use besides its main one: whether it uses them, and their names, from the highest minimum
/// price down.</summary>
sealed record AdUnitConfig(bool IsEnabled, IReadOnlyList<string> Priority)
{
    public static readonly AdUnitConfig Off = new(false, []);
}
