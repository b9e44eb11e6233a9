namespace Trillium.Kit;

/// <summary>Shows a reward's picture and amount.</summary>
public sealed class RewardView(Reward reward) : AmountIcon(reward.Kind.Picture, reward.Amount)
{
    /// <summary>From this size on the small drawing looks coarse.</summary>
    const float Large = 100;

    public Reward Reward => reward;

    protected override void OnCreate()
    {
        if (Width >= Large) Icon = reward.Kind.LargePicture;
    }
}
