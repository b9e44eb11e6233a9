namespace Trillium.Events;

/// <summary>Minimum and maximum number of items hidden in a level.</summary>
public readonly record struct SpawnChance(int Min, int Max);
