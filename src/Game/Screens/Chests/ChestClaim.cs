using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The content of a full chest, which can be paid only once.</summary>
public sealed class ChestClaim(HomeChest chest)
{
    const string ClaimCountKey = "ChestClaimCount";

    /// <summary>Number of claimed chests of all kinds.</summary>
    static readonly Stored<int> claimCount = new(ClaimCountKey, 0, StorageScope.Account);
    /// <summary>Content that the player has seen but not claimed, as code and quantity, such as "C 80". Empty if there is none. Not deleted then: a
    /// restarted game would not know that it follows another value, and take content from a device where the chest is still open.</summary>
    static readonly Stored<string> unclaimed = new("ChestContent", "", StorageScope.Account, follows: ClaimCountKey);

    public static bool HasUnclaimedContent => unclaimed.Value.Length > 0;

    public Reward Content { get; private set; } = ReadUnclaimed() ?? ChooseAndStoreContent(Game.Current.Random);
    public bool IsPaid { get; private set; }

    /// <summary>Pays the multiplied content. Returns false if the content was paid before.</summary>
    public bool Pay(int multiplier = 1)
    {
        if (IsPaid) return false;
        IsPaid = true;
        Content = Content with { Quantity = Content.Quantity * multiplier };
        Content.Grant(chest.Name);
        chest.OnClaimed();
        unclaimed.Value = "";
        claimCount.Value++;
        return true;
    }

    static Reward? ReadUnclaimed() =>
        unclaimed.Value.Split(' ') is [var code, var number] && int.TryParse(number, out var quantity)
            && Rewards.I.Read([(code, quantity)]) is [var content] ? content : null;

    /// <summary>Chooses an unlocked booster or coins, and stores the choice.</summary>
    static Reward ChooseAndStoreContent(Random random)
    {
        var level = GameData.LevelNumber;
        var unlockedBoosters = BoosterType.AllBoosters.Where(booster => booster.RequiredLevel <= level).ToArray();
        var reward = unlockedBoosters.Length > 0 && random.Next(2) == 0
            ? new(random.GetItems(unlockedBoosters, 1)[0].Reward, 1)
            : Reward.Coins(random.Next(50, 100));
        unclaimed.Value = $"{reward.Kind.Code} {reward.Quantity}";
        return reward;
    }
}
