namespace Trillium.MiniGames;

/// <summary>Describes a mini game.</summary>
/// <param name="GameName">Its title, also used in tracking events.</param>
/// <param name="GameId">Index under which the player's level is stored. Never change or reuse it.</param>
/// <param name="Invitation">A short instruction.</param>
public sealed record MiniGamePath(string GameName, int GameId, string Invitation, Func<MiniGame> Load);
