namespace Trillium.App;

/// <summary>The numbers that several rooms must agree on. Levels are counted as the player sees them, from 1.</summary>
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

    /// <summary>Stars that fill the star chest.</summary>
    public const int StarChestRewardTime = 1000;
    /// <summary>Levels that fill the level chest; the first one comes sooner.</summary>
    public static int LevelChestRewardTime => GameData.IsFirstLevelChest() ? 5 : 10;

    public const int VideoCoinPerDay = 10;
    /// <summary>Coins that follow an interstitial.</summary>
    public const int BonusCoinsInterAds = 10;
}
