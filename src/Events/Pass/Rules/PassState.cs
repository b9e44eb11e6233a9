using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The player's state on the road, computed from the road's plan and the stored progress.</summary>
public sealed record PassState(PassPlan Plan, MissionPassUserProgress Progress)
{
    /// <summary>Whether the player owns the pass.</summary>
    public bool IsActivePass => Progress.HasPass;

    public RoadPosition Position => Plan.GetPosition(Progress.Steps);

    public bool IsBankFull => IsActivePass && Progress.BonusBankLevel >= Plan.Bank.RequiredSteps;

    /// <summary>Gifts that can be claimed now, in the order of the road.</summary>
    public IEnumerable<PassGift> ClaimableGifts => Enumerable.Range(0, Position.Index)
        .SelectMany(i => new PassGift[] { new(i, IsVip: false), new(i, IsVip: true) }).Where(gift => GetState(gift) == RewardState.ReadyToClaim);

    /// <summary>Rewards that the player has earned and not claimed.</summary>
    public IEnumerable<Reward> UnclaimedRewards => [.. ClaimableGifts.SelectMany(Plan.GetRewards), .. IsBankFull ? Plan.Bank.Content : []];

    public RewardState GetState(PassGift gift) =>
        Plan.GetRewards(gift) is [] ? RewardState.None
        : Progress.Claimed.Contains(gift) ? RewardState.AlreadyClaimed
        : gift.CheckPoint >= Position.Index ? RewardState.Ahead
        : gift.IsVip && !IsActivePass ? RewardState.Locked
        : RewardState.ReadyToClaim;

    /// <summary>The current mission; null at the end of the road.</summary>
    public PassMission? Mission => Plan.Missions.Where(each => each.End > Progress.Steps).Select(each => (PassMission?)each.Mission).FirstOrDefault();

    /// <summary>Returns the progress after a won level.</summary>
    /// <param name="stars">Stars won in the level. Those that no current mission requires are lost.</param>
    public MissionPassUserProgress Advance(int steps, int stars = 0)
    {
        var (walkedSteps, remainingSteps) = (Progress.Steps, steps + Progress.WaitingSteps);
        foreach (var (mission, end) in Plan.Missions)
        {
            var gained = Math.Min(Math.Max(0, end - walkedSteps), mission.RequiresStars ? stars : remainingSteps);
            walkedSteps += gained;
            if (mission.RequiresStars) stars -= gained;
            else remainingSteps -= gained;
            if (walkedSteps < end) return Progress with { Steps = walkedSteps, WaitingSteps = remainingSteps };
        }
        var bankSteps = IsActivePass ? Math.Min(remainingSteps, Plan.Bank.RequiredSteps - Progress.BonusBankLevel) : 0;
        return Progress with { Steps = walkedSteps, WaitingSteps = 0, BankSteps = Progress.BankSteps + bankSteps };
    }
}
