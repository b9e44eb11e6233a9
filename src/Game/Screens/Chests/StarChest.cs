using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The chest that fills with stars, which players earn by matching tiles fast.</summary>
public sealed class StarChest : HomeChest
{
    public override string Name => "Star Chest";
    public override string ChestKind => "star-chest";
    public override string HowToFill => "Match fast to win stars!";

    public override LevelGain Gain { get; } = new("kit/star");

    /// <summary>Raised when stars were won in a level, and again for those that a video adds to them.</summary>
    public event Action<int>? StarsWon;

    public override int Progress => GameData.StarChestStars;
    public override int Target => Constant.StarsPerChest;

    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) AddStars(result.Stars);
    }

    /// <summary>Multiplies the stars of the last level, which are already in the chest.</summary>
    public void MultiplyLastGain(int multiplier) => AddStars(Gain.FromLastLevel * (multiplier - 1));

    public override IconPuppet BuildIcon() => HomeIcons.StarChest();
    protected override void SubtractTarget() => GameData.ResetStarChestProgress();

    void AddStars(int stars)
    {
        GameData.IncreaseStarChestProgress(stars);
        Gain.Add(stars);
        StarsWon?.Invoke(stars);
    }
}
