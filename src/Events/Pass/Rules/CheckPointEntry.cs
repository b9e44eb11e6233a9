namespace Trillium.Events;

/// <summary>A check point as the settings write it; one that is empty is passed over.</summary>
public sealed record CheckPointEntry(CheckPointText? Checkpoint);
