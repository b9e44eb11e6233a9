namespace Trillium.Events;

/// <summary>Not a probability: the maximum number of items in a level of a hunt is drawn at random between these two numbers.</summary>
public readonly record struct SpawnChance(int Min, int Max);
