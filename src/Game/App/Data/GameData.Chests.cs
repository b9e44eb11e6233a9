using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> levelChest = new("QL_LevelChestReward", 0, Fate.Account);
    static readonly Stored<bool> firstLevelChest = new("First_LevelChestReward", false, Fate.Account);
    static readonly Stored<int> levelChestClaims = new("ClaimLevelChestTime", 0, Fate.Account);
    static readonly Stored<int> starChest = new("StarChestProgress", 0, Fate.Account);
    static readonly Stored<int> starChestClaims = new("ClaimStarChestTime", 0, Fate.Account);

    /// <summary>Levels won towards the next chest.</summary>
    public static int GetLevelChestRewardNext() => levelChest.Value;
    public static void ResetLevelChestProgress() => levelChest.Value = 0;
    public static bool IsFirstLevelChest() => !firstLevelChest.Value;

    public static void IncreaseLevelChestProgress(int amount) =>
        levelChest.Value = Math.Min(Constant.LevelChestRewardTime, levelChest.Value + amount);

    public static void OnClaimLevelChest()
    {
        firstLevelChest.Value = true;
        ResetLevelChestProgress();
        var claims = ++levelChestClaims.Value;
        if (claims is 2 or 4 or 6 or 8 or 10) ITracking.I?.TrackEvent($"ua_claim_level_chest_{claims}");
    }

    public static int GetStarChestProgress() => starChest.Value;
    public static void SetStarChestProgress(int amount) => starChest.Value = amount;

    public static void IncreaseStarChestProgress(int amount) =>
        SetStarChestProgress(Math.Min(Constant.StarChestRewardTime, GetStarChestProgress() + amount));

    /// <summary>The full chest was claimed.</summary>
    public static void ResetStarChestProgress()
    {
        SetStarChestProgress(0);
        var claims = ++starChestClaims.Value;
        if (claims is 4 or 8 or 12 or 16 or 20) ITracking.I?.TrackEvent($"ua_claim_star_chest_{claims}");
    }
}
