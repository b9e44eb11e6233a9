using Trillium.Kit;

namespace Trillium.Events;

/// <summary>How a player stands on the road. Asking changes nothing; what the player does makes a new progress.</summary>
public sealed record PassStanding(PassPlan Plan, MissionPassUserProgress Progress, bool IsActivePass)
{
    public RoadPosition Position => Plan.PositionAfter(Progress.Steps);

    public bool IsBankFull => IsActivePass && Progress.BonusBankLevel >= BonusBank.Size;

    /// <summary>All that can be claimed on the road, from its start.</summary>
    public IEnumerable<PassGift> ReadyGifts => Plan.CheckPoints.SelectMany((_, i) => new PassGift[] { new(i, IsVip: false), new(i, IsVip: true) })
        .Where(gift => StateOf(gift) == RewardState.ReadyToClaim);

    /// <summary>What the player has earned and not claimed.</summary>
    public IEnumerable<Reward> Owed => [.. ReadyGifts.SelectMany(Plan.ContentOf), .. IsBankFull ? BonusBank.Content : []];

    public RewardState StateOf(PassGift gift) =>
        Plan.ContentOf(gift) is [] ? RewardState.None
        : Progress.Claimed.Contains(gift) ? RewardState.AlreadyClaimed
        : gift.CheckPoint >= Position.Index ? RewardState.Ahead
        : gift.IsVip && !IsActivePass ? RewardState.Locked
        : RewardState.ReadyToClaim;

    /// <summary>This many steps further: along the road, and from its end into the bank, as far as there is room.</summary>
    public MissionPassUserProgress Walk(int steps)
    {
        var onRoad = Math.Min(steps, Plan.Length - Progress.Steps);
        var intoBank = IsActivePass ? Math.Min(steps - onRoad, BonusBank.Size - Progress.BonusBankLevel) : 0;
        return Progress with { Steps = Progress.Steps + onRoad, BonusBankLevel = Progress.BonusBankLevel + intoBank };
    }
}
