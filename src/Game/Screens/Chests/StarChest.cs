using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Takes the stars of the combo bar.</summary>
sealed class StarChest : HomeChest
{
    public override string Name => "Star Chest";
    public override string Kind => "star-chest";
    public override string Filling => "kit/star";
    public override string HowToFill => "Match fast to win stars!";

    public override int Progress => GameData.GetStarChestProgress();
    public override int Target => Constant.StarChestRewardTime;
    public override int Gain => GameData.AccumStarChest;

    public override void Empty() => GameData.ResetStarChestProgress();
    public override IconPuppet BuildIcon() => HomeIcons.StarChest();
}
