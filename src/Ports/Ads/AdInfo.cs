namespace Trillium.Ports;

/// <param name="Unit">Id of the ad unit that loaded the ad.</param>
public sealed record AdInfo(string Unit)
{
    public string Network { get; init; } = "";
    /// <summary>The network's own name for the placement.</summary>
    public string NetworkPlacement { get; init; } = "";
    /// <summary>Where in the game the ad was shown.</summary>
    public string Placement { get; init; } = "";
    /// <summary>In US dollars.</summary>
    public double Revenue { get; init; }
    /// <summary>How exactly the network knows the revenue, in its own words.</summary>
    public string Precision { get; init; } = "";
}
