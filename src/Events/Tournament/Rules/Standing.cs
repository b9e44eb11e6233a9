namespace Trillium.Events;

/// <summary>A participant's place in a race at a certain time.</summary>
/// <param name="Place">The place, counted from 1.</param>
public sealed record Standing(int Place, string Name, string Country, int Score, bool IsUser);
