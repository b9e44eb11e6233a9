using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Reward boxes that the player has earned and not claimed yet. They open one after the other on each visit of the home screen. Those of a
/// season are computed from its stored progress, which also marks them as claimed.</summary>
public static class PendingRewards
{
    /// <summary>Boxes without a season, such as all those stored by earlier versions of the game.</summary>
    static readonly Stored<RewardPack[]> packs = new("PendingRewards", [], StorageScope.Account, EventsJson.Default);

    public static IReadOnlyList<RewardPack> Packs => [.. Boxes.Select(box => box.Pack)];

    static IEnumerable<PendingBox> Boxes =>
        packs.Value.Select(pack => new PendingBox(pack, () => packs.Value = [.. packs.Value.Where(other => other != pack)]))
        .Concat(GameEventManager.GameEvents.SelectMany(each => each.PendingBoxes));

    /// <summary>Contents of the next box: all packs with the same reason and skin.</summary>
    internal static RewardPack[] NextBox => Packs.GroupBy(pack => (pack.Reason, pack.Skin)).FirstOrDefault()?.ToArray() ?? [];

    /// <summary>Stores a box. Call it in the same step that marks the rewards as earned.</summary>
    public static void Add(RewardPack pack)
    {
        if (RewardData.ToRewards(pack.Rewards).Length > 0) packs.Value = [.. packs.Value, pack];
    }

    /// <summary>Returns a coroutine that shows the boxes one after the other until all are claimed; null if there are none.</summary>
    public static IEnumerator<Wait>? Open()
    {
        return NextBox.Length > 0 ? OpenAll() : null;

        static IEnumerator<Wait> OpenAll()
        {
            while (NextBox is { Length: > 0 } packs)
            {
                yield return (StateManager.I.ShowingPopups.OfType<GameEventClaimAllReward>().LastOrDefault()
                    ?? StateManager.I.Open(new GameEventClaimAllReward(packs))).Closed;
                // Wait for the rewards' animation, and for other popups that have opened meanwhile.
                yield return Wait.Until(() => StateManager.I is { IsInputBlocked: false, ShowingPopups.Count: 0 });
            }
        }
    }

    /// <summary>Grants the packs of the box on the screen and marks them as claimed, in one step. Returns false if none of them is pending any more.
    /// Does not use <see cref="NextBox"/>, which may have changed: a season can end at any moment.</summary>
    internal static bool Claim(RewardPack[] shown)
    {
        var isGranted = false;
        foreach (var pack in shown)
        {
            if (Boxes.FirstOrDefault(box => box.Pack.ContentEquals(pack)) is not { } box) continue;
            box.MarkClaimed();
            foreach (var reward in RewardData.ToRewards(pack.Rewards)) reward.Grant(pack.Reason);
            isGranted = true;
        }
        return isGranted;
    }
}
