using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Registers all kinds of rewards, and animates rewards that the player has already received.</summary>
public sealed class Rewards
{
    readonly OrderedDictionary<string, RewardKind> kinds = [];

    public Rewards() => Add(Coins);

    public static Rewards I => Game.Current.Get(() => new Rewards());

    public RewardKind Coins { get; } = RewardKind.FromStock(Stock.Coins, "C", "kit/coin", "kit/coin-large");

    /// <summary>Runs code that claims a gift or starts a purchase. The game replaces this to merge progress from the player's other devices
    /// first.</summary>
    public Action<Action> RunClaim { get; set; } = claim => claim();

    /// <summary>Coins that the player owns but that have not been animated yet. Coin counters do not include them.</summary>
    internal int PendingCoins { get; set; }

    /// <summary>All kinds of rewards, in display order.</summary>
    public IReadOnlyCollection<RewardKind> Kinds => kinds.Values;

    /// <summary>Codes of all kinds, for messages about mistakes in settings.</summary>
    public string KnownCodes => string.Join(", ", kinds.Keys);

    public void Add(RewardKind kind) => kinds.Add(kind.Code, kind);

    /// <summary>Adds a kind of reward that is shown before all others, such as an event's own.</summary>
    public void AddFirst(RewardKind kind) => kinds.Insert(0, kind.Code, kind);

    /// <summary>Returns the kind of reward with this code. Returns null and logs a warning once if the code is unknown.</summary>
    public RewardKind? Find(string code)
    {
        if (kinds.TryGetValue(code, out var kind)) return kind;
        FirebaseRemoteConfigMgr.WarnOnce($"Ignored the unknown reward \"{code}\": the game has {KnownCodes}.");
        return null;
    }

    /// <summary>Converts a table to rewards, in display order. Adds up equal kinds and ignores invalid entries.</summary>
    public Reward[] Read(IEnumerable<(string? Code, int Amount)> table)
    {
        var amounts = new Dictionary<RewardKind, int>();
        foreach (var (code, amount) in table)
        {
            if (amount <= 0) FirebaseRemoteConfigMgr.WarnOnce($"Ignored a reward of {amount} \"{code}\": the amount must be above 0.");
            else if (Find(code ?? "") is { } kind) amounts[kind] = (int)Math.Min(int.MaxValue, (long)amounts.GetValueOrDefault(kind) + amount);
        }
        return [.. Kinds.Where(amounts.ContainsKey).Select(kind => new Reward(kind, amounts[kind]))];
    }

    /// <summary>Claims a gift that a player can get only once, even with several devices. May return before <paramref name="claim"/> has run: the
    /// returned wait ends after it, even if it has thrown an exception.</summary>
    /// <param name="claim">Checks whether the gift is still unclaimed, then marks it as claimed and pays it in one step.</param>
    public static Wait Claim(Action claim)
    {
        var isDone = false;
        I.RunClaim(() =>
        {
            SafeCall.Try("Claiming a gift", claim);
            isDone = true;
        });
        return Wait.Until(() => isDone);
    }

    /// <summary>Animates rewards that the player has already received: they appear and fly to their targets.</summary>
    public static Routine Show(params Reward[] rewards)
    {
        AddPendingCoins(rewards);
        return Overlay.I.Run(RewardAnimation.Appear(rewards));
    }

    /// <summary>Animates rewards that the player has already received: they start from a point on the canvas and fly to their targets.</summary>
    public static Routine Show(Vector2 from, params Reward[] rewards)
    {
        AddPendingCoins(rewards);
        return Overlay.I.Run(RewardAnimation.Appear(rewards, from));
    }

    /// <summary>Animates rewards that the player has already received and that a screen is showing: they fly to their targets.</summary>
    public static Routine Show(params RewardView[] views)
    {
        AddPendingCoins(views.Select(view => view.Reward));
        return Overlay.I.Run(RewardAnimation.FlyOff(views));
    }

    /// <summary>Animates rewards that the player has already received: they appear at the object that contained them and fly to their
    /// targets.</summary>
    public static Routine Show(Visual from, IReadOnlyList<Reward> rewards) => ShowSideBySide(from.CanvasArea.Center, rewards);

    /// <summary>Animates rewards that the player has already received: they appear around a point on the canvas and fly to their targets. Not named Show,
    /// because calls with <c>[.. rewards]</c> would choose the overload for an array.</summary>
    public static Routine ShowSideBySide(Vector2 center, IReadOnlyList<Reward> rewards)
    {
        const float gap = 130;
        var views = rewards.Select(reward => Overlay.I.Add(new RewardView(reward))).ToArray();
        for (var i = 0; i < views.Length; i++)
        {
            views[i].CanvasPosition = center + new Vector2((i - (views.Length - 1) / 2f) * gap, 0);
            views[i].Appear();
        }
        Sounds.I.Play("FloatingReward_GetItem");
        return Show(views);
    }

    static void AddPendingCoins(IEnumerable<Reward> rewards) =>
        I.PendingCoins += rewards.Where(reward => reward.Kind == I.Coins).Sum(reward => reward.Quantity);
}
