using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Bonus for owners of the pass at the end of the road. They can claim it each time further steps have filled the bank.</summary>
public sealed record BonusBank(int RequiredSteps, Reward[] Content)
{
    /// <summary>Values that apply if the settings contain none.</summary>
    public const int DefaultSteps = 30, DefaultCoins = 200;

    public int Coins => Content.Where(reward => reward.Kind == Rewards.I.Coins).Sum(reward => reward.Quantity);
}
