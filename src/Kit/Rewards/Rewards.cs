using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>All kinds of rewards there are, and the one way to show what was given already.</summary>
public sealed class Rewards
{
    readonly OrderedDictionary<string, RewardKind> kinds = [];

    public Rewards() => Add(Coins);

    public static Rewards I => Game.Current.Get(() => new Rewards());

    public RewardKind Coins { get; } = RewardKind.Of(Stock.Coins, "C", "kit/coin", "kit/coin-large");

    /// <summary>Coins that are the player's but will be seen flying in: counters leave them out until then.</summary>
    internal int CoinsUnderWay { get; set; }

    /// <summary>In the order in which they are shown.</summary>
    public IReadOnlyCollection<RewardKind> Kinds => kinds.Values;

    public void Add(RewardKind kind) => kinds.Add(kind.Code, kind);

    /// <summary>For what an event has of its own: it is shown before all else.</summary>
    public void AddFirst(RewardKind kind) => kinds.Insert(0, kind.Code, kind);

    /// <summary>Null, and a line in the log, for a code that nobody has described.</summary>
    public RewardKind? Find(string code)
    {
        if (kinds.TryGetValue(code, out var kind)) return kind;
        Log.Warn($"There is no reward \"{code}\"");
        return null;
    }

    /// <summary>What of a table can be given, equal kinds together, in the order in which the kinds are shown. All else is left out, with a line
    /// in the log.</summary>
    public Reward[] Read(IEnumerable<(string? Code, int Amount)> table)
    {
        var amounts = new Dictionary<RewardKind, int>();
        foreach (var (code, amount) in table)
        {
            if (amount <= 0) Log.Warn($"{amount} of \"{code}\" is no reward");
            else if (Find(code ?? "") is { } kind) amounts[kind] = (int)Math.Min(int.MaxValue, (long)amounts.GetValueOrDefault(kind) + amount);
        }
        return [.. Kinds.Where(amounts.ContainsKey).Select(kind => new Reward(kind, amounts[kind]))];
    }

    /// <summary>Shows rewards that the player has got already: they appear and fly to the counters that are in sight. Nothing can be tapped
    /// meanwhile.</summary>
    public static Routine Show(params Reward[] rewards)
    {
        HoldBack(rewards);
        return Overlay.I.Run(RewardShow.Appear(rewards));
    }

    /// <summary>Does the same for what springs out of a point of the canvas, where something has burst.</summary>
    public static Routine Show(Vector2 from, params Reward[] rewards)
    {
        HoldBack(rewards);
        return Overlay.I.Run(RewardShow.Appear(rewards, from));
    }

    /// <summary>Lets rewards that are seen on a screen fly off from there.</summary>
    public static Routine Show(params RewardView[] views)
    {
        HoldBack(views.Select(view => view.Reward));
        return Overlay.I.Run(RewardShow.Leave(views));
    }

    /// <summary>Lets rewards fly off from the thing that held them.</summary>
    public static Routine Show(Visual from, IReadOnlyList<Reward> rewards)
    {
        const float gap = 130;
        var views = rewards.Select(reward => Overlay.I.Add(new RewardView(reward))).ToArray();
        for (var i = 0; i < views.Length; i++)
        {
            views[i].CanvasPosition = from.CanvasArea.Center + new Vector2((i - (views.Length - 1) / 2f) * gap, 0);
            views[i].Appear();
        }
        return Show(views);
    }

    static void HoldBack(IEnumerable<Reward> rewards) =>
        I.CoinsUnderWay += rewards.Where(reward => reward.Kind == I.Coins).Sum(reward => reward.Quantity);
}
