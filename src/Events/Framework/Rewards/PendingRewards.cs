using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Boxes with rewards that the player has earned and not opened yet. They wait until they are claimed, and open by themselves on each
/// visit of home, one after the other. Those of events are only seen here: whether one was taken stands in its season.</summary>
public static class PendingRewards
{
    static readonly Stored<RewardPack[]> packs = new("PendingRewards", [], Fate.Account, EventsJson.Default);

    public static IReadOnlyList<RewardPack> Packs => [.. Boxes.Select(box => box.Pack)];

    static IEnumerable<OwedBox> Boxes =>
        packs.Value.Select(pack => new OwedBox(pack, () => packs.Value = [.. packs.Value.Where(other => other != pack)]))
        .Concat(GameEventManager.GameEvents.SelectMany(each => each.Boxes));

    /// <summary>What one event owes for several levels lies in one box.</summary>
    static OwedBox[] Next => Boxes.GroupBy(box => (box.Pack.Reason, box.Pack.Skin)).FirstOrDefault()?.ToArray() ?? [];

    /// <summary>They are the player's from now on. Call it in the step that notes that they were earned.</summary>
    public static void Add(RewardPack pack)
    {
        if (RewardData.Read(pack.Rewards).Length > 0) packs.Value = [.. packs.Value, pack];
    }

    /// <summary>Shows the boxes one after the other; null when there is none. The steps last until the last was claimed.</summary>
    public static IEnumerator<Wait>? Open()
    {
        return Next.Length > 0 ? OpenAll() : null;

        static IEnumerator<Wait> OpenAll()
        {
            while (Next is [var first, ..] alike)
            {
                var all = first.Pack with { Rewards = [.. alike.SelectMany(box => box.Pack.Rewards)] };
                yield return (StateManager.I.ShowingPopups.OfType<GameEventClaimAllReward>().LastOrDefault()
                    ?? StateManager.I.Open(new GameEventClaimAllReward(all))).Closed;
                // What lay in it is still flying, and something else may have opened meanwhile.
                yield return Wait.Until(() => StateManager.I is { IsShielded: false, ShowingPopups.Count: 0 });
            }
        }
    }

    /// <summary>Gives the player what lies in the first box and takes the box away, in one step; false when it is gone already.</summary>
    internal static bool Claim()
    {
        var alike = Next;
        foreach (var box in alike)
        {
            box.Take();
            foreach (var reward in RewardData.Read(box.Pack.Rewards)) reward.Grant(box.Pack.Reason);
        }
        return alike.Length > 0;
    }
}
