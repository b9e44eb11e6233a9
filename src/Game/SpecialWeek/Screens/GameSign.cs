using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>Shown beside the clock during a game of a feast: the number of the game on this day, and the hearts left.</summary>
sealed class GameSign : Box
{
    /// <param name="game">Number of the game on this day, counted from 0.</param>
    public GameSign(SpecialWeekArt art, int game) : base("game sign")
    {
        Anchor = Anchor.FillTop;
        Children =
        [
            new Skin("kit/label")
            {
                Anchor = Anchor.TopLeft, Position = new(131, 82), Size = new(190, 76),
                Children =
                [
                    new Label($"{game + 1}/{SpecialWeekMasterData.GamesPerLevel}", Look.SmallText with { Size = 42 })
                    {
                        Anchor = Anchor.Center, X = 32,
                    },
                ],
            },
            new Image(art.GetMarkPicture(game)) { Anchor = Anchor.TopLeft, Position = new(72, 82), Size = new(116, 116) },
            new Image("hearts/counter") { Position = new(316, 84), Size = new(100, 100), Children = [new HeartNumber()] },
        ];
    }
}
