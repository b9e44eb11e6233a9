namespace Trillium.Events;

/// <summary>What the settings say about a check point.</summary>
/// <param name="Missions">Each as "L,4", four steps, or as "C,20,star", twenty stars. They are done one after the other.</param>
/// <param name="Free">What everyone gets, each as "C,50"; nothing when it is missing.</param>
/// <param name="Vip">What those who hold the pass get beside it.</param>
public sealed record CheckPointText(string?[]? Missions, string?[]? Free, string?[]? Vip);
