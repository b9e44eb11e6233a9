namespace Trillium.Events;

/// <summary>A checkpoint as the settings contain it, with missions and rewards as text.</summary>
/// <param name="Missions">Missions to complete one after the other: "L,4" requires four steps, "C,20,star" twenty stars.</param>
/// <param name="Free">Rewards for everyone, in the form "C,50"; null for none.</param>
/// <param name="Vip">Additional rewards for owners of the pass.</param>
public sealed record CheckPointText(string?[]? Missions, string?[]? Free, string?[]? Vip);
