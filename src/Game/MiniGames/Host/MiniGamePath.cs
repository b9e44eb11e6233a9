namespace Trillium.MiniGames;

/// <summary>Describes a mini game. <paramref name="Load"/> creates it.</summary>
/// <param name="GameName">Title of the game, also used in tracking events.</param>
/// <param name="GameId">Index under which the player's level is stored. Never change or reuse it.</param>
/// <param name="Invitation">A short instruction that the player sees before the game.</param>
public sealed record MiniGamePath(string GameName, int GameId, string Invitation, Func<MiniGame> Load);
