using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The chest that gains a flower for each won level.</summary>
public sealed class LevelChest : HomeChest
{
    public override string Name => "Level Chest";
    public override string ChestKind => "chest";
    public override string HowToFill => "Win levels to fill it!";

    public override LevelGain Gain { get; } = new("kit/flower") { IsShownAfterWin = false };
    public override int Progress => GameData.LevelChestWins;
    public override int Target => Constant.LevelsPerChest;

    public override void OnLevelEnd(LevelResult result)
    {
        if (!result.IsWon) return;
        GameData.IncreaseLevelChestProgress(1);
        Gain.Add(1);
    }

    public override IconPuppet BuildIcon() => HomeIcons.LevelChest();
    protected override void SubtractTarget() => GameData.OnClaimLevelChest();
}
