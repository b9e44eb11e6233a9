namespace Trillium.Kit;

/// <summary>A reward as a picture with its amount.</summary>
public sealed class RewardView(Reward reward) : Amount(reward.Kind.Picture, reward.Amount)
{
    /// <summary>From this size on small drawings look coarse.</summary>
    const float Large = 100;

    public Reward Reward => reward;

    protected override void OnCreate()
    {
        if (Width >= Large) Icon = reward.Kind.LargePicture;
    }
}
