namespace Trillium.Ports;

/// <summary>What is known of one shown ad. Its format text holds "inter" or "reward".</summary>
public sealed record AdInfo(string Unit, string Network, string Placement, double Revenue, string Precision, string Format);
