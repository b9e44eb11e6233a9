namespace Trillium.App;

public static partial class GameData
{
    const string LevelChest = "QL_LevelChestReward";
    const string FirstLevelChest = "First_LevelChestReward";
    const string StarChest = "StarChestProgress";
    const string StarMultiple = "StarMultipleCount";

    /// <summary>What the level chest gained since the home screen last showed it grow. The home screen sets it back to 0.</summary>
    public static int AccumLevelChest { get => ThisRun.LevelChestGain; set => ThisRun.LevelChestGain = value; }
    /// <summary>The same for the star chest.</summary>
    public static int AccumStarChest { get => ThisRun.StarChestGain; set => ThisRun.StarChestGain = value; }

    /// <summary>Levels won towards the next chest.</summary>
    public static int GetLevelChestRewardNext() => Get(LevelChest);
    public static void ResetLevelChestProgress() => Set(LevelChest, 0);
    public static bool IsFirstLevelChest() => Get(FirstLevelChest) == 0;

    public static void IncreaseLevelChestProgress(int amount)
    {
        Set(LevelChest, Math.Min(Constant.LevelChestRewardTime, GetLevelChestRewardNext() + amount));
        AccumLevelChest += amount;
    }

    public static void OnClaimLevelChest()
    {
        Set(FirstLevelChest, true);
        ResetLevelChestProgress();
        var claims = Count("ClaimLevelChestTime");
        if (claims is 2 or 4 or 6 or 8 or 10) ITracking.I?.TrackEvent($"ua_claim_level_chest_{claims}");
    }

    public static int GetStarChestProgress() => Get(StarChest);
    public static void SetStarChestProgress(int amount) => Set(StarChest, amount);

    public static void IncreaseStarChestProgress(int amount)
    {
        SetStarChestProgress(Math.Min(Constant.StarChestRewardTime, GetStarChestProgress() + amount));
        AccumStarChest += amount;
    }

    /// <summary>The full chest was claimed.</summary>
    public static void ResetStarChestProgress()
    {
        SetStarChestProgress(0);
        var claims = Count("ClaimStarChestTime");
        if (claims is 4 or 8 or 12 or 16 or 20) ITracking.I?.TrackEvent($"ua_claim_star_chest_{claims}");
    }

    public static void IncreaseStarMultipleCount(int amount) => Set(StarMultiple, Get(StarMultiple, 3) + amount);
    public static void ResetStarMultipleCount() => Set(StarMultiple, 3);
}
