namespace Trillium.Tools;

sealed record KnownIds(IReadOnlyList<string> Players, IReadOnlyList<string> Guilds);
