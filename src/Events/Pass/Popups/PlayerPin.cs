using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Pin at the player's position on the road, with the progress towards the next gift.</summary>
sealed class PlayerPin : LayoutBox
{
    const float BobHeight = 6, BobTime = 0.8f;

    /// <summary>Height by which it is raised at a checkpoint, so that it does not cover the number there.</summary>
    const float Lift = 34;
    const float SignOffset = 112;

    readonly MissionPassPopup popup;
    readonly Box road, pin;
    readonly Image sign, star;
    readonly Label count;

    /// <param name="road">The scrolling content that contains the road.</param>
    public PlayerPin(MissionPassPopup popup, Box road) : base("player")
    {
        (this.popup, this.road) = (popup, road);
        Children =
        [
            pin = new()
            {
                Children =
                [
                    new Image("pass/player-pin") { Pivot = new(56 / 112f, 122 / 130f) },
                    new Image("animals/rabbit") { Y = -67, Size = new(72, 72) },
                ],
            },
            sign = new("kit/label")
            {
                Y = -62, Size = new(136, 54),
                Children =
                [
                    count = new("", Look.SmallText with { Size = 34 }) { Anchor = Anchor.Fill, Size = new(-24, 0), ShrinksToFit = true },
                    star = new("kit/star") { Position = new(0, -16), Size = new(62, 62) },
                ],
            },
        ];
    }

    /// <summary>Follows the road, which the player can scroll at any time.</summary>
    public override void Arrange()
    {
        var point = RoadRow.GetPoint(popup.PlayerPosition);
        var passed = popup.PlayerPosition - MathF.Floor(popup.PlayerPosition);
        Position = new(point.X, road.Y + point.Y - Lift * MathF.Max(0, 1 - 4 * passed));
    }

    /// <summary>Shows the progress, on the side of the road with more space.</summary>
    public void ShowProgress(RoadPosition position)
    {
        sign.Active = !position.IsComplete;
        count.Text = $"{position.Current}/{position.Target}";
        star.Active = popup.ShownState.Mission is { RequiresStars: true };
        sign.X = RoadRow.GetPoint(popup.PlayerPosition).X > RoadRow.Middle ? -SignOffset : SignOffset;
        sign.Appear();
    }

    public void HideProgress() => sign.Active = false;

    protected override void OnCreate() => pin.MoveYTo(-BobHeight, BobTime).With(Ease.InOutSine).Forever().PingPong();
}
