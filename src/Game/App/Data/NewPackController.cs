using Trillium.Engine;

namespace Trillium.App;

/// <summary>The player's progress in unlocking tile packs. Each takes several levels: the first packs are unlocked at once, later ones in two
/// halves.</summary>
public static class NewPackController
{
    public const int TilesInPack = 4;

    /// <summary>Number of packs that are unlocked as a whole. Later packs are unlocked in two halves.</summary>
    const int PacksUnlockedWhole = 43;

    static readonly Stored<int> packs = new("collection_total", 0, StorageScope.Account);
    static readonly Stored<int> tilesOfNextPack = new("collection_unlock_object", 0, StorageScope.Account);
    static readonly Stored<int> levelProgress = new("collection_level_to_unlock", 0, StorageScope.Account);
    static readonly Stored<int> levelOfLastPack = new("NearestLevelUnlockPack", 0, StorageScope.Account);
    /// <summary>Number of tiles of the next pack that were unlocked before the last unlock.</summary>
    static readonly Stored<int> tilesBeforeLastUnlock = new("TileUnlockedPre", 0, StorageScope.Account);
    static readonly Stored<int> levelsOfNewTiles = new("LevelsOfNewTiles", 0, StorageScope.Account);

    /// <summary>All tiles of the game, in order.</summary>
    public static IReadOnlyList<PackTile> Tiles { get => ThisRun.Tiles; set => ThisRun.Tiles = value; }

    static Run ThisRun => Game.Current.Get(() => new Run());

    public static int GetTotalPackUnlocked() => Math.Max(0, packs.Value);
    public static void SetTotalPackUnlocked(int count) => packs.Value = count;

    /// <summary>Unlocked tiles of the next pack, if its first half is unlocked; else 0.</summary>
    public static int GetTotalObjectUnlocked() => tilesOfNextPack.Value;

    /// <summary>Levels won since the last unlock.</summary>
    public static int GetLevelProgressUnlockPack() => levelProgress.Value;
    public static void SetLevelProgressUnlockPack(int levels) => levelProgress.Value = levels;

    /// <summary>Number of levels needed for the newest tiles; 0 once the player has seen them.</summary>
    public static int LevelsOfNewTiles { get => levelsOfNewTiles.Value; set => levelsOfNewTiles.Value = value; }

    /// <summary>Returns whether any tiles are still locked.</summary>
    public static bool HasObjectToUnlock() => Tiles.Any(tile => tile.CollectionID > GetTotalPackUnlocked());

    /// <summary>Returns the number of levels from the last unlock to the next.</summary>
    public static int LevelsToUnlockNewObject() => GetTotalPackUnlocked() switch { <= 6 => 4, <= 11 => 6, <= 30 => 10, _ => 12 };

    /// <summary>Counts a won level, and unlocks tiles if it was the last one needed.</summary>
    public static void OnWin()
    {
        if (!HasObjectToUnlock()) return;
        var needed = LevelsToUnlockNewObject();
        if (++levelProgress.Value < needed) return;
        IncreaseTotalObjectUnlocked();
        LevelsOfNewTiles = needed;
    }

    /// <summary>Unlocks the next pack, or half of it.</summary>
    public static void IncreaseTotalObjectUnlocked()
    {
        levelProgress.Value = 0;
        tilesBeforeLastUnlock.Value = tilesOfNextPack.Value;
        if (packs.Value >= PacksUnlockedWhole && tilesOfNextPack.Value == 0)
        {
            tilesOfNextPack.Value = TilesInPack / 2;
            return;
        }
        packs.Value = GetTotalPackUnlocked() + 1;
        tilesOfNextPack.Value = 0;
        levelOfLastPack.Value = GameData.GetCurrentLevel();
    }

    /// <summary>Number of tiles in the last unlock.</summary>
    public static int NewTileUnlock => (GetTotalObjectUnlocked() is > 0 and var half ? half : TilesInPack) - tilesBeforeLastUnlock.Value;

    /// <summary>Returns the pictures of the unlocked tiles in the newest pack.</summary>
    public static string[] GetNewPackObj()
    {
        var (packs, tiles) = (GetTotalPackUnlocked(), GetTotalObjectUnlocked());
        var pictures = Tiles.Where(tile => tile.CollectionID > 0 && tile.CollectionID == (tiles > 0 ? packs + 1 : packs)).Select(tile => tile.Icon);
        return [.. tiles > 0 ? pictures.Take(tiles) : pictures];
    }

    /// <summary>Whether levels prefer the tiles of the newest pack, because it was unlocked recently.</summary>
    public static bool IsPriority() => GameData.GetCurrentLevel() - levelOfLastPack.Value < 13;

    sealed class Run
    {
        public IReadOnlyList<PackTile> Tiles = [];
    }
}
