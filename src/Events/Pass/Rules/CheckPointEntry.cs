namespace Trillium.Events;

/// <summary>Entry in the list of checkpoints in the settings. An entry without a checkpoint is ignored.</summary>
public sealed record CheckPointEntry(CheckPointText? Checkpoint);
