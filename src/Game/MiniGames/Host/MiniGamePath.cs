namespace Trillium.MiniGames;

/// <summary>One of the small games there are.</summary>
/// <param name="GameName">Its title, and how reports call it.</param>
/// <param name="GameId">Under which the player's level in it is kept: never change it, and never use it again.</param>
/// <param name="Invitation">What is to be done in it, in a few words.</param>
public sealed record MiniGamePath(string GameName, int GameId, string Invitation, Func<MiniGame> Load);
