using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Shows on the road where the player stands, and how far it is to the next gift.</summary>
sealed class PlayerPin : LayoutBox
{
    const float BobWay = 6, BobTime = 0.8f;

    /// <summary>Near a check point it stands this much higher, so that the number there can be read.</summary>
    const float Lift = 34;
    const float SignAside = 112;

    readonly MissionPassPopup popup;
    readonly Box road, pin;
    readonly Image sign, star;
    readonly Label count;

    /// <param name="road">What the road is drawn on.</param>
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
                    count = new("", Look.Tag with { Size = 34 }) { Anchor = Anchor.Fill, Size = new(-24, 0), Shrinks = true },
                    star = new("kit/star") { Position = new(0, -16), Size = new(62, 62) },
                ],
            },
        ];
    }

    /// <summary>The road may be pulled at any time.</summary>
    public override void Arrange()
    {
        var point = RoadRow.PointAt(popup.PlayerAt);
        var passed = popup.PlayerAt - MathF.Floor(popup.PlayerAt);
        Position = new(point.X, road.Y + point.Y - Lift * MathF.Max(0, 1 - 4 * passed));
    }

    /// <summary>It has arrived: the sign stands where there is more room.</summary>
    public void Arrive(RoadPosition position)
    {
        sign.Active = !position.IsComplete;
        count.Text = $"{position.Current}/{position.Target}";
        star.Active = popup.Shown.Mission is { AsksForStars: true };
        sign.X = RoadRow.PointAt(popup.PlayerAt).X > RoadRow.Middle ? -SignAside : SignAside;
        sign.Appear();
    }

    public void SetOff() => sign.Active = false;

    protected override void OnCreate() => pin.MoveYTo(-BobWay, BobTime).With(Ease.InOutSine).Forever().ToAndFro();
}
