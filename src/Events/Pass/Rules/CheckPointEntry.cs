namespace Trillium.Events;

/// <summary>List entry with a checkpoint in the settings. Empty entries are ignored.</summary>
public sealed record CheckPointEntry(CheckPointText? Checkpoint);
