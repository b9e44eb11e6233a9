using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> levelChest = new("QL_LevelChestReward", 0, StorageScope.Count);
    static readonly Stored<bool> hasClaimedLevelChest = new("First_LevelChestReward", false, StorageScope.Account);
    static readonly Stored<int> levelChestClaims = new("ClaimLevelChestTime", 0, StorageScope.Account);
    static readonly Stored<int> starChest = new("StarChestProgress", 0, StorageScope.Count);
    static readonly Stored<int> starChestClaims = new("ClaimStarChestTime", 0, StorageScope.Account);

    /// <summary>Levels won since the last chest was claimed, including those that already count for the next one.</summary>
    public static int LevelChestFlowers => levelChest.Value;

    /// <summary>Levels won towards the next chest.</summary>
    public static int GetLevelChestRewardNext() => Math.Min(Constant.LevelChestRewardTime, levelChest.Value);
    public static void ResetLevelChestProgress() => levelChest.Value = 0;
    public static bool IsFirstLevelChest() => !hasClaimedLevelChest.Value;

    public static void IncreaseLevelChestProgress(int amount) => levelChest.Value += amount;

    /// <summary>Called when the full level chest is claimed. Additional levels count for the next one.</summary>
    public static void OnClaimLevelChest()
    {
        levelChest.Value = Math.Max(0, levelChest.Value - Constant.LevelChestRewardTime);
        hasClaimedLevelChest.Value = true;
        var claims = ++levelChestClaims.Value;
        if (claims is 2 or 4 or 6 or 8 or 10) ITracking.I?.TrackEvent($"ua_claim_level_chest_{claims}");
    }

    /// <summary>Stars won since the last chest was claimed, including those that already count for the next one.</summary>
    public static int StarChestStars => starChest.Value;

    /// <summary>Returns the number of stars won towards the current star chest, at most as many as fill it.</summary>
    public static int GetStarChestProgress() => Math.Min(Constant.StarChestRewardTime, starChest.Value);
    public static void SetStarChestProgress(int amount) => starChest.Value = amount;

    public static void IncreaseStarChestProgress(int amount) => SetStarChestProgress(StarChestStars + amount);

    /// <summary>Called when the full chest is claimed. Additional stars count for the next one.</summary>
    public static void ResetStarChestProgress()
    {
        SetStarChestProgress(Math.Max(0, StarChestStars - Constant.StarChestRewardTime));
        var claims = ++starChestClaims.Value;
        if (claims is 4 or 8 or 12 or 16 or 20) ITracking.I?.TrackEvent($"ua_claim_star_chest_{claims}");
    }
}
