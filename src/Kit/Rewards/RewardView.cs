namespace Trillium.Kit;

/// <summary>Shows a reward's picture and amount.</summary>
public sealed class RewardView(Reward reward) : AmountIcon(reward.Kind.Picture, reward.Amount)
{
    /// <summary>Minimum width for the large picture.</summary>
    const float MinLargePictureWidth = 100;

    public Reward Reward => reward;

    protected override void OnCreate()
    {
        if (Width >= MinLargePictureWidth) Icon = reward.Kind.LargePicture;
    }
}
