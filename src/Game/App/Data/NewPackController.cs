using Trillium.Engine;

namespace Trillium.App;

/// <summary>How far the player has come in the tile packs. Each is unlocked after some won levels: the first ones whole, later ones in two
/// halves.</summary>
public static class NewPackController
{
    public const int TilesInPack = 4;

    const int PacksUnlockedWhole = 43;

    static readonly Stored<int> packs = new("collection_total", 0, Fate.Account);
    static readonly Stored<int> tilesOfNext = new("collection_unlock_object", 0, Fate.Account);
    static readonly Stored<int> levelProgress = new("collection_level_to_unlock", 0, Fate.Account);
    static readonly Stored<int> levelOfLastPack = new("NearestLevelUnlockPack", 0, Fate.Account);
    static readonly Stored<int> tilesBeforeLastStep = new("TileUnlockedPre", 0, Fate.Account);
    static readonly Stored<int> levelsOfNewTiles = new("LevelsOfNewTiles", 0, Fate.Account);

    /// <summary>All tiles there are, in their order.</summary>
    public static IReadOnlyList<PackTile> Tiles { get => ThisRun.Tiles; set => ThisRun.Tiles = value; }

    static Run ThisRun => Game.Current.Get(() => new Run());

    public static int GetTotalPackUnlocked() => Math.Max(0, packs.Value);
    public static void SetTotalPackUnlocked(int count) => packs.Value = count;

    /// <summary>Tiles of the pack after those, when only its first half is unlocked.</summary>
    public static int GetTotalObjectUnlocked() => tilesOfNext.Value;

    /// <summary>Levels won towards the next step.</summary>
    public static int GetLevelProgressUnlockPack() => levelProgress.Value;
    public static void SetLevelProgressUnlockPack(int levels) => levelProgress.Value = levels;

    /// <summary>How many levels the newest tiles took, until the player has been shown them; then 0.</summary>
    public static int LevelsOfNewTiles { get => levelsOfNewTiles.Value; set => levelsOfNewTiles.Value = value; }

    public static bool HasObjectToUnlock() => Tiles.Any(tile => tile.CollectionID > GetTotalPackUnlocked());

    /// <summary>Levels that the next step takes in all.</summary>
    public static int LevelsToUnlockNewObject() => GetTotalPackUnlocked() switch { <= 6 => 4, <= 11 => 6, <= 30 => 10, _ => 12 };

    /// <summary>A won level brings the next tiles nearer, and gives them when it was the last that they took.</summary>
    public static void OnWin()
    {
        if (!HasObjectToUnlock()) return;
        var needed = LevelsToUnlockNewObject();
        if (++levelProgress.Value < needed) return;
        IncreaseTotalObjectUnlocked();
        LevelsOfNewTiles = needed;
    }

    /// <summary>Unlocks what is next.</summary>
    public static void IncreaseTotalObjectUnlocked()
    {
        levelProgress.Value = 0;
        tilesBeforeLastStep.Value = tilesOfNext.Value;
        if (packs.Value >= PacksUnlockedWhole && tilesOfNext.Value == 0)
        {
            tilesOfNext.Value = TilesInPack / 2;
            return;
        }
        packs.Value = GetTotalPackUnlocked() + 1;
        tilesOfNext.Value = 0;
        levelOfLastPack.Value = GameData.GetCurrentLevel();
    }

    /// <summary>How many tiles the last step unlocked.</summary>
    public static int NewTileUnlock =>
        (GetTotalObjectUnlocked() is > 0 and var half ? half : TilesInPack) - tilesBeforeLastStep.Value;

    /// <summary>The pictures of the pack that the last step belonged to, as far as they are unlocked.</summary>
    public static string[] GetNewPackObj()
    {
        var (packs, tiles) = (GetTotalPackUnlocked(), GetTotalObjectUnlocked());
        var pictures = Tiles.Where(tile => tile.CollectionID > 0 && tile.CollectionID == (tiles > 0 ? packs + 1 : packs)).Select(tile => tile.Icon);
        return [.. tiles > 0 ? pictures.Take(tiles) : pictures];
    }

    /// <summary>Whether the newest pack is still fresh, so that levels show its tiles first.</summary>
    public static bool IsPriority() => GameData.GetCurrentLevel() - levelOfLastPack.Value < 13;

    sealed class Run
    {
        public IReadOnlyList<PackTile> Tiles = [];
    }
}
