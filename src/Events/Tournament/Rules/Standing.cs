namespace Trillium.Events;

/// <summary>Somebody's place in the race at a moment.</summary>
/// <param name="Place">Counted from 1.</param>
public sealed record Standing(int Place, string Name, string Country, int Score, bool IsUser);
