namespace Trillium.App;

/// <summary>Numbers that several folders use. Levels are counted from 1.</summary>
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
    /// <summary>Levels that fill the level chest; the first chest needs fewer.</summary>
    public static int LevelChestRewardTime => GameData.IsFirstLevelChest() ? 5 : 10;

    public const int VideoCoinPerDay = 10;
    /// <summary>Coins earned with an interstitial ad.</summary>
    public const int BonusCoinsInterAds = 10;
}
