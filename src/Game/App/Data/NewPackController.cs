using Trillium.Engine;

namespace Trillium.App;

/// <summary>How far the player has come in the tile packs. Each is unlocked after some won levels: the first ones whole, later ones in two
/// halves.</summary>
public static class NewPackController
{
    const int TilesInPack = 4;
    const int PacksUnlockedWhole = 43;

    const string Packs = "collection_total";
    const string TilesOfNext = "collection_unlock_object";
    const string LevelProgress = "collection_level_to_unlock";
    const string LevelOfLastPack = "NearestLevelUnlockPack";
    const string TilesBeforeLastStep = "TileUnlockedPre";

    /// <summary>All tiles there are, in their order.</summary>
    public static IReadOnlyList<PackTile> Tiles { get => ThisRun.Tiles; set => ThisRun.Tiles = value; }

    static Run ThisRun => Game.Current.Get(() => new Run());

    public static int GetTotalPackUnlocked() => Preferences.I.Get(Packs, 0);
    public static void SetTotalPackUnlocked(int packs) => Preferences.I.Set(Packs, packs);

    /// <summary>Tiles of the pack after those, when only its first half is unlocked.</summary>
    public static int GetTotalObjectUnlocked() => Preferences.I.Get(TilesOfNext, 0);
    public static void SetTotalObjectUnlocked(int tiles) => Preferences.I.Set(TilesOfNext, tiles);

    /// <summary>Levels won towards the next step.</summary>
    public static int GetLevelProgressUnlockPack() => Preferences.I.Get(LevelProgress, 0);
    public static void SetLevelProgressUnlockPack(int levels) => Preferences.I.Set(LevelProgress, levels);
    public static void IncreaseLevelProgressUnlockPack() => SetLevelProgressUnlockPack(GetLevelProgressUnlockPack() + 1);

    public static bool HasObjectToUnlock() => Tiles.Any(tile => tile.CollectionID > GetTotalPackUnlocked());

    /// <summary>Levels that the next step takes in all.</summary>
    public static int LevelsToUnlockNewObject() => GetTotalPackUnlocked() switch { <= 6 => 4, <= 11 => 6, <= 30 => 10, _ => 12 };

    /// <summary>Unlocks what is next.</summary>
    public static void IncreaseTotalObjectUnlocked()
    {
        var (packs, tiles) = (GetTotalPackUnlocked(), GetTotalObjectUnlocked());
        // A step that waited, because the game was closed before it was shown, has more levels behind it than it takes.
        SetLevelProgressUnlockPack(Math.Max(0, GetLevelProgressUnlockPack() - LevelsToUnlockNewObject()));
        Preferences.I.Set(TilesBeforeLastStep, tiles);
        if (packs >= PacksUnlockedWhole && tiles == 0)
        {
            SetTotalObjectUnlocked(TilesInPack / 2);
            return;
        }
        SetTotalPackUnlocked(packs + 1);
        SetTotalObjectUnlocked(0);
        Preferences.I.Set(LevelOfLastPack, GameData.GetCurrentLevel());
    }

    /// <summary>How many tiles the last step unlocked.</summary>
    public static int NewTileUnlock =>
        (GetTotalObjectUnlocked() is > 0 and var half ? half : TilesInPack) - Preferences.I.Get(TilesBeforeLastStep, 0);

    /// <summary>The pictures of the pack that the last step belonged to, as far as they are unlocked.</summary>
    public static string[] GetNewPackObj()
    {
        var (packs, tiles) = (GetTotalPackUnlocked(), GetTotalObjectUnlocked());
        var pictures = Tiles.Where(tile => tile.CollectionID > 0 && tile.CollectionID == (tiles > 0 ? packs + 1 : packs)).Select(tile => tile.Icon);
        return [.. tiles > 0 ? pictures.Take(tiles) : pictures];
    }

    /// <summary>Whether the newest pack is still fresh, so that levels show its tiles first.</summary>
    public static bool IsPriority() => GameData.GetCurrentLevel() - Preferences.I.Get(LevelOfLastPack, 0) < 13;

    public static void DeleteDeviceData()
    {
        foreach (var key in new[] { Packs, TilesOfNext, LevelProgress, LevelOfLastPack, TilesBeforeLastStep }) Preferences.I.Delete(key);
    }

    sealed class Run
    {
        public IReadOnlyList<PackTile> Tiles = [];
    }
}
