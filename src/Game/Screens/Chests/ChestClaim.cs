using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A full chest that is being opened: what lies in it, and that it is paid once, whatever is tapped and whenever the game ends.</summary>
public sealed class ChestClaim(HomeChest chest)
{
    /// <summary>What the player has seen in a chest and not claimed, as "C 80": it is still there when the game was closed over it.</summary>
    static readonly Stored<string> seen = new("ChestContent", "", Fate.Account);

    public static bool WasSeen => seen.Exists;

    public Reward Content { get; private set; } = FindSeen() ?? Draw(Game.Current.Random);
    public bool IsPaid { get; private set; }

    /// <summary>Pays the content this many times over and empties the chest in the same step; false when that was done before.</summary>
    public bool Pay(int times = 1)
    {
        if (IsPaid) return false;
        IsPaid = true;
        Content = Content with { Quantity = Content.Quantity * times };
        Content.Grant(chest.Name);
        chest.OnClaimed();
        seen.Delete();
        return true;
    }

    static Reward? FindSeen() =>
        seen.Value.Split(' ') is [var kind, var quantity] && Rewards.I.Read([(kind, int.Parse(quantity))]) is [var content] ? content : null;

    /// <summary>One time in two a booster that the player may use already, else coins.</summary>
    static Reward Draw(Random random)
    {
        var level = GameData.GetCurrentLevel() + 1;
        var known = BoosterType.AllBoosters.Where(booster => booster.RequiredLevel <= level).ToArray();
        var drawn = known.Length > 0 && random.Next(2) == 0
            ? new(random.GetItems(known, 1)[0].Reward, 1)
            : Reward.Coins(random.Next(50, 100));
        seen.Value = $"{drawn.Kind.Code} {drawn.Quantity}";
        return drawn;
    }
}
