using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> levelChestWins = new("QL_LevelChestReward", 0, StorageScope.Count);
    static readonly Stored<bool> hasClaimedLevelChest = new("First_LevelChestReward", false, StorageScope.Account);
    static readonly Stored<int> levelChestClaimCount = new("ClaimLevelChestTime", 0, StorageScope.Account);
    static readonly Stored<int> starChestStars = new("StarChestProgress", 0, StorageScope.Count);
    static readonly Stored<int> starChestClaimCount = new("ClaimStarChestTime", 0, StorageScope.Account);

    /// <summary>Number of levels won for the current level chest. Can exceed the number that fills the chest.</summary>
    public static int LevelChestWins => levelChestWins.Value;

    /// <summary>Returns <see cref="LevelChestWins"/>, but at most the number that fills the chest.</summary>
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

    /// <summary>Number of stars won for the current star chest. Can exceed the number that fills the chest.</summary>
    public static int StarChestStars => starChestStars.Value;

    /// <summary>Returns <see cref="StarChestStars"/>, but at most the number that fills the chest.</summary>
    public static int GetStarChestProgress() => Math.Min(Constant.StarsPerChest, starChestStars.Value);
    public static void SetStarChestProgress(int amount) => starChestStars.Value = amount;

    public static void IncreaseStarChestProgress(int amount) => SetStarChestProgress(StarChestStars + amount);

    /// <summary>Subtracts the stars of a full chest when the player claims it. Additional stars count for the next one.</summary>
    public static void ResetStarChestProgress()
    {
        SetStarChestProgress(Math.Max(0, StarChestStars - Constant.StarsPerChest));
        var claimCount = ++starChestClaimCount.Value;
        if (claimCount is 4 or 8 or 12 or 16 or 20) ITracking.I?.TrackEvent($"ua_claim_star_chest_{claimCount}");
    }
}
