using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Boxes with rewards that the player has earned and not opened yet. They wait until they are claimed, and open by themselves on each
/// visit of home, one after the other. What a season owes is only shown here: whether it was taken stands in the season.</summary>
public static class PendingRewards
{
    /// <summary>Those that belong to no season, such as all that an earlier version of the game has made.</summary>
    static readonly Stored<RewardPack[]> packs = new("PendingRewards", [], Fate.Account, EventsJson.Default);

    public static IReadOnlyList<RewardPack> Packs => [.. Boxes.Select(box => box.Pack)];

    static IEnumerable<OwedBox> Boxes =>
        packs.Value.Select(pack => new OwedBox(pack, () => packs.Value = [.. packs.Value.Where(other => other != pack)]))
        .Concat(GameEventManager.GameEvents.SelectMany(each => each.Boxes));

    /// <summary>What lies in the first box: all that one event owes.</summary>
    internal static RewardPack[] First => Packs.GroupBy(pack => (pack.Reason, pack.Skin)).FirstOrDefault()?.ToArray() ?? [];

    /// <summary>They are the player's from now on. Call it in the step that notes that they were earned.</summary>
    public static void Add(RewardPack pack)
    {
        if (RewardData.Read(pack.Rewards).Length > 0) packs.Value = [.. packs.Value, pack];
    }

    /// <summary>Shows the boxes one after the other; null when there is none. The steps last until the last was claimed.</summary>
    public static IEnumerator<Wait>? Open()
    {
        return First.Length > 0 ? OpenAll() : null;

        static IEnumerator<Wait> OpenAll()
        {
            while (First is { Length: > 0 } packs)
            {
                yield return (StateManager.I.ShowingPopups.OfType<GameEventClaimAllReward>().LastOrDefault()
                    ?? StateManager.I.Open(new GameEventClaimAllReward(packs))).Closed;
                // What lay in it is still flying, and something else may have opened meanwhile.
                yield return Wait.Until(() => StateManager.I is { IsShielded: false, ShowingPopups.Count: 0 });
            }
        }
    }

    /// <summary>Gives the player what lies in the box that they see and takes it away, in one step; false when it is gone already. By now another
    /// one may be the first, for a season may end at any moment.</summary>
    internal static bool Claim(RewardPack[] shown)
    {
        var isPaid = false;
        foreach (var pack in shown)
        {
            if (Boxes.FirstOrDefault(box => box.Pack.IsLike(pack)) is not { } box) continue;
            box.Take();
            foreach (var reward in RewardData.Read(pack.Rewards)) reward.Grant(pack.Reason);
            isPaid = true;
        }
        return isPaid;
    }
}
