using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Pin at the player's position on the road, with the progress towards the next checkpoint.</summary>
sealed class PlayerPin : LayoutBox
{
    const float BobHeight = 6, BobTime = 0.8f;

    /// <summary>Height by which the pin is raised at a checkpoint, so that it does not cover the checkpoint's number.</summary>
    const float Lift = 34;
    const float SignOffset = 112;

    readonly MissionPassPopup popup;
    readonly Box listContent, pin;
    readonly Image sign, star;
    readonly Label progressLabel;

    /// <param name="listContent">Content of the list that contains the road. It moves when the player scrolls.</param>
    public PlayerPin(MissionPassPopup popup, Box listContent) : base("player")
    {
        (this.popup, this.listContent) = (popup, listContent);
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
                    progressLabel = new("", Look.SmallText with { Size = 34 }) { Anchor = Anchor.Fill, Size = new(-24, 0), ShrinksToFit = true },
                    star = new("kit/star") { Position = new(0, -16), Size = new(62, 62) },
                ],
            },
        ];
    }

    /// <summary>Moves the pin with the road, which the player can scroll at any time.</summary>
    public override void Arrange()
    {
        var point = RoadRow.GetPoint(popup.PlayerPosition);
        var fraction = popup.PlayerPosition - MathF.Floor(popup.PlayerPosition);
        Position = new(point.X, listContent.Y + point.Y - Lift * MathF.Max(0, 1 - 4 * fraction));
    }

    /// <summary>Shows the progress towards the next checkpoint, on the side of the road with more space.</summary>
    public void ShowProgress(RoadPosition position)
    {
        sign.Active = !position.IsComplete;
        progressLabel.Text = $"{position.Current}/{position.Target}";
        star.Active = popup.ShownState.Mission is { RequiresStars: true };
        sign.X = RoadRow.GetPoint(popup.PlayerPosition).X > RoadRow.RoadMiddle ? -SignOffset : SignOffset;
        sign.Appear();
    }

    public void HideProgress() => sign.Active = false;

    protected override void OnCreate() => pin.MoveYTo(-BobHeight, BobTime).With(Ease.InOutSine).Forever().PingPong();
}
