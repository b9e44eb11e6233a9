namespace Trillium.Tools;

/// <summary>Who and which teams there are, by their ids.</summary>
sealed record Names(IReadOnlyList<string> Players, IReadOnlyList<string> Guilds);
