using Trillium.Engine;

namespace Trillium.App;

/// <summary>The player's progress in unlocking tile packs.</summary>
public static class NewPackController
{
    public const int TilesInPack = 4;

    /// <summary>Number of packs that are unlocked as a whole. Later packs are unlocked in two halves.</summary>
    const int WholePackCount = 43;

    /// <summary>Storage key of the player's level when tiles were last unlocked. The progress to the next ones begins anew with it.</summary>
    const string LastUnlockKey = "NearestLevelUnlockPack";

    static readonly Stored<int> unlockedPackCount = new("collection_total", 0, StorageScope.Account);
    static readonly Stored<int> unlockedTilesOfNextPack = new("collection_unlock_object", 0, StorageScope.Account, follows: LastUnlockKey);
    static readonly Stored<int> levelsSinceUnlock = new("collection_level_to_unlock", 0, StorageScope.Account, follows: LastUnlockKey);
    static readonly Stored<int> levelAtLastUnlock = new(LastUnlockKey, 0, StorageScope.Account);
    /// <summary>Value of <see cref="unlockedTilesOfNextPack"/> before tiles were last unlocked.</summary>
    static readonly Stored<int> previousTilesOfNextPack = new("TileUnlockedPre", 0, StorageScope.Account, follows: LastUnlockKey);
    static readonly Stored<int> levelsForNewTiles = new("LevelsOfNewTiles", 0, StorageScope.Account, follows: LastUnlockKey);

    /// <summary>The tiles of all packs, in the order in which the packs are unlocked.</summary>
    public static IReadOnlyList<PackTile> Tiles { get => State.Tiles; set => State.Tiles = value; }

    static RunState State => Game.Current.Get(() => new RunState());

    public static int GetTotalPackUnlocked() => Math.Max(0, unlockedPackCount.Value);
    public static void SetTotalPackUnlocked(int count) => unlockedPackCount.Value = count;

    /// <summary>Returns the number of unlocked tiles in a half-unlocked pack; 0 if there is none.</summary>
    public static int GetTotalObjectUnlocked() => unlockedTilesOfNextPack.Value;

    /// <summary>Returns the number of levels won since tiles were last unlocked.</summary>
    public static int GetLevelProgressUnlockPack() => levelsSinceUnlock.Value;
    public static void SetLevelProgressUnlockPack(int levels) => levelsSinceUnlock.Value = levels;

    /// <summary>Number of levels that it took to unlock the newest tiles; 0 once the player has seen them.</summary>
    public static int LevelsForNewTiles { get => levelsForNewTiles.Value; set => levelsForNewTiles.Value = value; }

    /// <summary>Returns whether any tiles are still locked.</summary>
    public static bool HasObjectToUnlock() => Tiles.Any(tile => tile.CollectionID > GetTotalPackUnlocked());

    /// <summary>Returns the number of levels to win between two unlocks.</summary>
    public static int LevelsToUnlockNewObject() => GetTotalPackUnlocked() switch { <= 6 => 4, <= 11 => 6, <= 30 => 10, _ => 12 };

    /// <summary>Counts a won level, and unlocks tiles if it was the last one needed.</summary>
    public static void OnWin()
    {
        if (!HasObjectToUnlock()) return;
        var neededLevels = LevelsToUnlockNewObject();
        if (++levelsSinceUnlock.Value < neededLevels) return;
        IncreaseTotalObjectUnlocked();
        LevelsForNewTiles = neededLevels;
    }

    /// <summary>Unlocks the next pack, or half of it.</summary>
    public static void IncreaseTotalObjectUnlocked()
    {
        levelsSinceUnlock.Value = 0;
        previousTilesOfNextPack.Value = unlockedTilesOfNextPack.Value;
        levelAtLastUnlock.Value = GameData.GetCurrentLevel();
        if (unlockedPackCount.Value >= WholePackCount && unlockedTilesOfNextPack.Value == 0)
        {
            unlockedTilesOfNextPack.Value = TilesInPack / 2;
            return;
        }
        unlockedPackCount.Value = GetTotalPackUnlocked() + 1;
        unlockedTilesOfNextPack.Value = 0;
    }

    /// <summary>Number of tiles that became available when tiles were last unlocked.</summary>
    public static int NewTileUnlock => (GetTotalObjectUnlocked() is > 0 and var half ? half : TilesInPack) - previousTilesOfNextPack.Value;

    /// <summary>Returns the picture names of the unlocked tiles in the newest pack.</summary>
    public static string[] GetNewPackObj()
    {
        var (packCount, tileCount) = (GetTotalPackUnlocked(), GetTotalObjectUnlocked());
        var pictures = Tiles.Where(tile => tile.CollectionID > 0 && tile.CollectionID == (tileCount > 0 ? packCount + 1 : packCount))
            .Select(tile => tile.Icon);
        return [.. tileCount > 0 ? pictures.Take(tileCount) : pictures];
    }

    /// <summary>Whether levels prefer the tiles of the newest pack.</summary>
    public static bool IsPriority() => GameData.GetCurrentLevel() - levelAtLastUnlock.Value < 13;

    sealed class RunState
    {
        public IReadOnlyList<PackTile> Tiles = [];
    }
}
