using Trillium.Engine;

namespace Trillium.MiniGames;

/// <summary>Lists the mini games and stores the player's level in each.</summary>
public sealed class MiniGameManager
{
    const int LevelStart = 1;

    /// <summary>One character for each game, at the index of its id. The character's code is the level.</summary>
    static readonly Stored<string> levels = new("MiniGameAllLevelsByGameID", "", StorageScope.Account);

    public static MiniGameManager I => Game.Current.Get(() => new MiniGameManager());

    /// <summary>The setting "MiniGame" refers to the games by their index in this list.</summary>
    public List<MiniGamePath> MiniGamePaths { get; } = [HideAndSeek.Path];

    public static int GetLevelOfMiniGame(int gameId) =>
        gameId >= 0 && gameId < levels.Value.Length ? Math.Max(LevelStart, (int)levels.Value[gameId]) : LevelStart;

    /// <summary>The first level follows the last one.</summary>
    public static void SetLevelOfMiniGame(int gameId, int level)
    {
        if (gameId < 0) return;
        var characters = levels.Value.PadRight(gameId + 1, (char)LevelStart).ToCharArray();
        characters[gameId] = (char)(level >= char.MaxValue ? LevelStart : Math.Max(LevelStart, level));
        levels.Value = new(characters);
    }
}
