namespace Trillium.App;

/// <summary>Constants of the game rules. Names that begin with Lv are level numbers, counted from 1.</summary>
public static class Constant
{
    public const int LvTutorial = 1;
    public const int LvUnlockCombo = 2;
    public const int LvUnlockUndo = 3;
    public const int LvUnlockHint = 5;
    public const int LvUnlockMultiStar = 6;
    public const int LvUnlockShuffle = 7;
    public const int LvShowRating = 8;
    public const int LvUnlockExtraBox = 9;
    public const int LvUnlockPiggyBank = 12;

    /// <summary>Number of stars that fill the star chest.</summary>
    public const int StarsPerChest = 1000;
    /// <summary>Number of won levels that fill the current level chest. The player's first chest needs fewer.</summary>
    public static int LevelsPerChest => GameData.IsFirstLevelChest() ? 5 : 10;

    public const int MaxCoinVideosPerDay = 10;
    /// <summary>Coins that the player gets for a full-screen ad.</summary>
    public const int InterstitialAdCoins = 10;
}
