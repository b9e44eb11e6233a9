using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Boxes with rewards that the player has earned and not opened yet. They wait in the store until they are claimed, and open by
/// themselves on each visit of home, one after the other.</summary>
public static class PendingRewards
{
    static readonly Stored<RewardPack[]> packs = new("PendingRewards", [], Fate.Account, EventsJson.Default);

    public static IReadOnlyList<RewardPack> Packs => packs.Value;

    /// <summary>They are the player's from now on. Call it in the step that notes that they were earned.</summary>
    public static void Add(RewardPack pack)
    {
        if (RewardData.Read(pack.Rewards).Length > 0) packs.Value = [.. packs.Value, pack];
    }

    /// <summary>Shows the boxes one after the other; null when there is none. The steps last until the last was claimed.</summary>
    public static IEnumerator<Wait>? Open()
    {
        return packs.Value.Length > 0 ? OpenAll() : null;

        static IEnumerator<Wait> OpenAll()
        {
            while (packs.Value.Length > 0)
            {
                yield return (StateManager.I.ShowingPopups.OfType<GameEventClaimAllReward>().LastOrDefault() ?? OpenNext()).Closed;
                // What lay in it is still flying, and something else may have opened meanwhile.
                yield return Wait.Until(() => StateManager.I is { IsShielded: false, ShowingPopups.Count: 0 });
            }
        }
    }

    /// <summary>What one event owes for several levels lies in one box.</summary>
    static GameEventClaimAllReward OpenNext()
    {
        if (packs.Value.Length > 1)
        {
            packs.Value =
            [
                .. packs.Value.GroupBy(pack => (pack.Reason, pack.Skin))
                    .Select(alike => alike.First() with { Rewards = [.. alike.SelectMany(pack => pack.Rewards)] }),
            ];
        }
        return StateManager.I.Open(new GameEventClaimAllReward(packs.Value[0]));
    }

    /// <summary>Gives the player what lies in the first box and takes the box away, in one step; false when it is gone already.</summary>
    internal static bool Claim()
    {
        if (packs.Value is not [var pack, .. var others]) return false;
        packs.Value = others;
        foreach (var reward in RewardData.Read(pack.Rewards)) reward.Grant(pack.Reason);
        return true;
    }
}
