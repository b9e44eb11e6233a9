namespace Trillium.Tools;

/// <summary>Ids of players and teams.</summary>
sealed record KnownIds(IReadOnlyList<string> Players, IReadOnlyList<string> Guilds);
