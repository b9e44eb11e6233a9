namespace Trillium.Kit;

/// <summary>A reward as a picture with its amount.</summary>
public sealed class RewardView(Reward reward) : Amount(reward.Kind.Picture, reward.Amount)
{
    public Reward Reward => reward;
}
