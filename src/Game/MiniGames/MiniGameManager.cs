using Trillium.Engine;

namespace Trillium.MiniGames;

/// <summary>The small games there are, and the player's level in each.</summary>
public sealed class MiniGameManager
{
    const int LevelStart = 1;

    /// <summary>A letter for each game, at the place of its id: its number in the alphabet of all letters is the level.</summary>
    static readonly Stored<string> levels = new("MiniGameAllLevelsByGameID", "", Fate.Account);

    public static MiniGameManager I => Game.Current.Get(() => new MiniGameManager());

    /// <summary>The setting "MiniGame" names them by their places in this list.</summary>
    public List<MiniGamePath> MiniGamePaths { get; } = [HideAndSeek.Path];

    public static int GetLevelOfMiniGame(int gameId) =>
        gameId >= 0 && gameId < levels.Value.Length ? Math.Max(LevelStart, (int)levels.Value[gameId]) : LevelStart;

    /// <summary>After the last level comes the first.</summary>
    public static void SetLevelOfMiniGame(int gameId, int level)
    {
        if (gameId < 0) return;
        var letters = levels.Value.PadRight(gameId + 1, (char)LevelStart).ToCharArray();
        letters[gameId] = (char)(level >= char.MaxValue ? LevelStart : Math.Max(LevelStart, level));
        levels.Value = new(letters);
    }
}
