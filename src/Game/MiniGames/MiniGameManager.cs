using Trillium.Engine;

namespace Trillium.MiniGames;

/// <summary>Lists the mini games and stores the player's level in each.</summary>
public sealed class MiniGameManager
{
    const int FirstLevel = 1;

    /// <summary>One character for each mini game. Its index is the game's ID, and its character code is the player's level.</summary>
    static readonly Stored<string> levels = new("MiniGameAllLevelsByGameID", "", StorageScope.Account);

    public static MiniGameManager I => Game.Current.Get(() => new MiniGameManager());

    /// <summary>All mini games. The remote setting "MiniGame" refers to them by their index in this list, so add new ones at the end.</summary>
    public List<MiniGamePath> MiniGamePaths { get; } = [HideAndSeek.Info];

    public static int GetLevelOfMiniGame(int gameId) =>
        gameId >= 0 && gameId < levels.Value.Length ? Math.Max(FirstLevel, (int)levels.Value[gameId]) : FirstLevel;

    public static void SetLevelOfMiniGame(int gameId, int level)
    {
        if (gameId < 0) return;
        var characters = levels.Value.PadRight(gameId + 1, (char)FirstLevel).ToCharArray();
        characters[gameId] = (char)(level >= char.MaxValue ? FirstLevel : Math.Max(FirstLevel, level));
        levels.Value = new(characters);
    }
}
