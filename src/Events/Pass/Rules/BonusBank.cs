using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Bonus for owners of the pass who have reached the end of the road: further steps fill the bank. When it is full, the player can claim its
/// rewards and fill it again.</summary>
public sealed record BonusBank(int RequiredSteps, Reward[] Content)
{
    /// <summary>Values that apply if the settings contain none.</summary>
    public const int DefaultSteps = 30, DefaultCoins = 200;
}
