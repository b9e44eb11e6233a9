namespace Trillium.Ports;

/// <summary>What is known of one ad.</summary>
/// <param name="Unit">The ad unit it was loaded by.</param>
public sealed record AdInfo(string Unit)
{
    public string Network { get; init; } = "";
    /// <summary>What the network itself calls the ad's place.</summary>
    public string NetworkPlacement { get; init; } = "";
    /// <summary>Where in the game it was asked for.</summary>
    public string Placement { get; init; } = "";
    /// <summary>What it earns, in US dollars.</summary>
    public double Revenue { get; init; }
    public string Precision { get; init; } = "";
}
