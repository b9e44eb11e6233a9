namespace Trillium.Ports;

/// <param name="UnitId">Id of the ad unit that loaded the ad.</param>
public sealed record AdInfo(string UnitId)
{
    public string Network { get; init; } = "";
    /// <summary>Name of the placement in the ad network.</summary>
    public string NetworkPlacement { get; init; } = "";
    /// <summary>Where in the game the ad was shown.</summary>
    public string Placement { get; init; } = "";
    /// <summary>In US dollars.</summary>
    public double Revenue { get; init; }
    /// <summary>How precise the revenue is, in the ad network's own terms.</summary>
    public string Precision { get; init; } = "";
}
