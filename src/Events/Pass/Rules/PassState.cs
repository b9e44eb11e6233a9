using Trillium.Kit;

namespace Trillium.Events;

/// <summary>How a player stands on the road. Asking changes nothing; what the player does makes a new progress.</summary>
public sealed record PassStanding(PassPlan Plan, MissionPassUserProgress Progress)
{
    public bool IsActivePass => Progress.HasPass;

    public RoadPosition Position => Plan.PositionAfter(Progress.Steps);

    public bool IsBankFull => IsActivePass && Progress.BonusBankLevel >= Plan.Bank.Steps;

    /// <summary>All that can be claimed on the road, from its start.</summary>
    public IEnumerable<PassGift> ReadyGifts => Enumerable.Range(0, Position.Index)
        .SelectMany(i => new PassGift[] { new(i, IsVip: false), new(i, IsVip: true) }).Where(gift => StateOf(gift) == RewardState.ReadyToClaim);

    /// <summary>What the player has earned and not claimed.</summary>
    public IEnumerable<Reward> Owed => [.. ReadyGifts.SelectMany(Plan.ContentOf), .. IsBankFull ? Plan.Bank.Content : []];

    public RewardState StateOf(PassGift gift) =>
        Plan.ContentOf(gift) is [] ? RewardState.None
        : Progress.Claimed.Contains(gift) ? RewardState.AlreadyClaimed
        : gift.CheckPoint >= Position.Index ? RewardState.Ahead
        : gift.IsVip && !IsActivePass ? RewardState.Locked
        : RewardState.ReadyToClaim;

    /// <summary>What has to be done next; null at the end of the road.</summary>
    public PassMission? Mission => Plan.Missions.Where(each => each.End > Progress.Steps).Select(each => (PassMission?)each.Mission).FirstOrDefault();

    /// <summary>What a won level brings leads along the road, and steps from its end into the bank, as far as there is room.</summary>
    /// <param name="stars">They count where the road asks for them, else not at all.</param>
    public MissionPassUserProgress Walk(int steps, int stars = 0)
    {
        var (at, left) = (Progress.Steps, steps + Progress.WaitingSteps);
        foreach (var (mission, end) in Plan.Missions)
        {
            var taken = Math.Min(Math.Max(0, end - at), mission.AsksForStars ? stars : left);
            at += taken;
            if (mission.AsksForStars) stars -= taken;
            else left -= taken;
            if (at < end) return Progress with { Steps = at, WaitingSteps = left };
        }
        var intoBank = IsActivePass ? Math.Min(left, Plan.Bank.Steps - Progress.BonusBankLevel) : 0;
        return Progress with { Steps = at, WaitingSteps = 0, BankSteps = Progress.BankSteps + intoBank };
    }
}
