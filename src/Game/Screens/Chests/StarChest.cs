using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Takes the stars of the combo bar, once the player has come to know them.</summary>
public sealed class StarChest : HomeChest
{
    public override string Name => "Star Chest";
    public override string Kind => "star-chest";
    public override string HowToFill => "Match fast to win stars!";

    public override LevelGain Gain { get; } = new("kit/star");
    public override int Progress => GameData.StarChestStars;
    public override int Target => Constant.StarChestRewardTime;

    /// <summary>The stars of the level, which a win would keep.</summary>
    public override Box? Loss => Gameplay.I.Mode.StarCount is > 0 and var stars
        ? new Row
        {
            Upright = true, Gap = 16,
            Children =
            [
                new Row
                {
                    Gap = 16,
                    Children = [new Image("kit/star") { Size = new(150, 150) }, new Label($"{stars}", Look.Title(Look.Honey, 100)) { Hugs = true }],
                },
                new Label("You will lose your collected stars!", Look.Text) { Hugs = true },
            ],
        }
        : null;

    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) Fill(result.Stars);
    }

    /// <summary>A video was watched for more stars than were booked with the win.</summary>
    public void Multiply(int times) => Fill(Gain.OfLastLevel * (times - 1));

    public override IconPuppet BuildIcon() => HomeIcons.StarChest();
    protected override void Empty() => GameData.ResetStarChestProgress();

    void Fill(int stars)
    {
        GameData.IncreaseStarChestProgress(stars);
        Gain.Add(stars);
    }
}
