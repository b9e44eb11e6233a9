using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Takes one for every won level.</summary>
sealed class LevelChest : HomeChest
{
    public override string Name => "Level Chest";
    public override string Kind => "chest";
    public override string Filling => "kit/flower";
    public override string HowToFill => "Every level you win fills it.";

    public override int Progress => GameData.GetLevelChestRewardNext();
    public override int Target => Constant.LevelChestRewardTime;
    public override int Gain => GameData.AccumLevelChest;

    public override void Empty() => GameData.OnClaimLevelChest();
    public override IconPuppet BuildIcon() => HomeIcons.LevelChest();
}
