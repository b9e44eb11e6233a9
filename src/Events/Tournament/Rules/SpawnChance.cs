namespace Trillium.Events;

/// <summary>How many things a level hides, from the least to the most.</summary>
public readonly record struct SpawnChance(int Min, int Max);
