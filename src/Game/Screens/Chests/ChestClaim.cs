using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The content of a full chest. It is paid once, whatever is tapped and whenever the game ends.</summary>
public sealed class ChestClaim(HomeChest chest)
{
    /// <summary>Content that the player has seen but not claimed, such as "C 80". It survives a restart of the game.</summary>
    static readonly Stored<string> unclaimed = new("ChestContent", "", StorageScope.Account);

    public static bool HasUnclaimed => unclaimed.Exists;

    public Reward Content { get; private set; } = ReadUnclaimed() ?? Draw(Game.Current.Random);
    public bool IsPaid { get; private set; }

    /// <summary>Pays the multiplied content and empties the chest in the same step. Returns false if it has been paid before.</summary>
    public bool Pay(int multiplier = 1)
    {
        if (IsPaid) return false;
        IsPaid = true;
        Content = Content with { Quantity = Content.Quantity * multiplier };
        Content.Grant(chest.Name);
        chest.OnClaimed();
        unclaimed.Delete();
        return true;
    }

    static Reward? ReadUnclaimed() =>
        unclaimed.Value.Split(' ') is [var kind, var quantity] && Rewards.I.Read([(kind, int.Parse(quantity))]) is [var content] ? content : null;

    /// <summary>Draws an unlocked booster or coins, with equal chances.</summary>
    static Reward Draw(Random random)
    {
        var level = GameData.GetCurrentLevel() + 1;
        var unlocked = BoosterType.AllBoosters.Where(booster => booster.RequiredLevel <= level).ToArray();
        var drawn = unlocked.Length > 0 && random.Next(2) == 0
            ? new(random.GetItems(unlocked, 1)[0].Reward, 1)
            : Reward.Coins(random.Next(50, 100));
        unclaimed.Value = $"{drawn.Kind.Code} {drawn.Quantity}";
        return drawn;
    }
}
