using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> levelChestWins = new("QL_LevelChestReward", 0, StorageScope.Count);
    static readonly Stored<bool> hasClaimedLevelChest = new("First_LevelChestReward", false, StorageScope.Account);
    static readonly Stored<int> levelChestClaimCount = new("ClaimLevelChestTime", 0, StorageScope.Account);
    static readonly Stored<int> starChestStars = new("StarChestProgress", 0, StorageScope.Count);
    static readonly Stored<int> starChestClaimCount = new("ClaimStarChestTime", 0, StorageScope.Account);

    /// <summary>Number of levels won towards the current level chest, including those left over for the next one.</summary>
    public static int LevelChestWins => levelChestWins.Value;

    /// <summary>Returns the number of levels won towards the current level chest, at most as many as fill it.</summary>
    public static int GetLevelChestRewardNext() => Math.Min(Constant.LevelsPerChest, levelChestWins.Value);
    public static void ResetLevelChestProgress() => levelChestWins.Value = 0;
    public static bool IsFirstLevelChest() => !hasClaimedLevelChest.Value;

    public static void IncreaseLevelChestProgress(int amount) => levelChestWins.Value += amount;

    /// <summary>Called when the full level chest is claimed. Additional levels count for the next one.</summary>
    public static void OnClaimLevelChest()
    {
        levelChestWins.Value = Math.Max(0, levelChestWins.Value - Constant.LevelsPerChest);
        hasClaimedLevelChest.Value = true;
        var claimCount = ++levelChestClaimCount.Value;
        if (claimCount is 2 or 4 or 6 or 8 or 10) ITracking.I?.TrackEvent($"ua_claim_level_chest_{claimCount}");
    }

    /// <summary>Number of stars won towards the current star chest, including those left over for the next one.</summary>
    public static int StarChestStars => starChestStars.Value;

    /// <summary>Returns the number of stars won towards the current star chest, at most as many as fill it.</summary>
    public static int GetStarChestProgress() => Math.Min(Constant.StarsPerChest, starChestStars.Value);
    public static void SetStarChestProgress(int amount) => starChestStars.Value = amount;

    public static void IncreaseStarChestProgress(int amount) => SetStarChestProgress(StarChestStars + amount);

    /// <summary>Called when the full star chest is claimed. Additional stars count for the next one.</summary>
    public static void ResetStarChestProgress()
    {
        SetStarChestProgress(Math.Max(0, StarChestStars - Constant.StarsPerChest));
        var claimCount = ++starChestClaimCount.Value;
        if (claimCount is 4 or 8 or 12 or 16 or 20) ITracking.I?.TrackEvent($"ua_claim_star_chest_{claimCount}");
    }
}
