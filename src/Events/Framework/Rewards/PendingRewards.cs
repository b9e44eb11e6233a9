using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Reward boxes that the player has earned in live events and not claimed yet.</summary>
public static class PendingRewards
{
    /// <summary>Boxes that belong to no season, such as all those stored by earlier versions of the game.</summary>
    static readonly Stored<RewardPack[]> storedPacks = new("PendingRewards", [], StorageScope.Account, EventsJson.Default);

    public static IReadOnlyList<RewardPack> Packs => [.. Boxes.Select(box => box.Pack)];

    /// <summary>The stored boxes, and those computed from the progress in each season.</summary>
    static IEnumerable<PendingBox> Boxes =>
        storedPacks.Value.Select(pack => new PendingBox(pack, () => storedPacks.Value = [.. storedPacks.Value.Where(other => other != pack)]))
        .Concat(GameEventManager.GameEvents.SelectMany(each => each.PendingBoxes));

    /// <summary>Contents of the next box: all pending packs from the same event with the same skin.</summary>
    internal static RewardPack[] NextBoxContents => Packs.GroupBy(pack => (pack.Reason, pack.Skin)).FirstOrDefault()?.ToArray() ?? [];

    /// <summary>Stores a box, unless it contains no valid reward.</summary>
    public static void Add(RewardPack pack)
    {
        if (RewardData.ToRewards(pack.Rewards).Length > 0) storedPacks.Value = [.. storedPacks.Value, pack];
    }

    /// <summary>Returns a coroutine that shows the boxes one after the other until all are claimed; null if there are none.</summary>
    public static IEnumerator<Wait>? Open()
    {
        return NextBoxContents.Length > 0 ? OpenAll() : null;

        static IEnumerator<Wait> OpenAll()
        {
            while (NextBoxContents is { Length: > 0 } packs)
            {
                yield return (StateManager.I.ShowingPopups.OfType<GameEventClaimAllReward>().LastOrDefault()
                    ?? StateManager.I.Open(new GameEventClaimAllReward(packs))).Closed;
                // Wait for the rewards' animation, and for other popups that have opened meanwhile.
                yield return Wait.Until(() => StateManager.I is { IsInputBlocked: false, ShowingPopups.Count: 0 });
            }
        }
    }

    /// <summary>Grants those packs that are still pending, and marks them as claimed. Returns false if there are none.</summary>
    internal static bool Claim(RewardPack[] shownPacks)
    {
        var isAnyGranted = false;
        foreach (var pack in shownPacks)
        {
            if (Boxes.FirstOrDefault(box => box.Pack.ContentEquals(pack)) is not { } box) continue;
            box.MarkClaimed();
            foreach (var reward in RewardData.ToRewards(pack.Rewards)) reward.Grant(pack.Reason);
            isAnyGranted = true;
        }
        return isAnyGranted;
    }
}
