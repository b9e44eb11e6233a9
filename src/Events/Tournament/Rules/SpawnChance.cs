namespace Trillium.Events;

/// <summary>Minimum and maximum number (not a probability) of items hidden in a level of a hunt.</summary>
public readonly record struct SpawnChance(int Min, int Max);
