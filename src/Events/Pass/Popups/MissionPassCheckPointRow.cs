using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Row of the road with a checkpoint: the gift for everyone is on its left, the one for owners of the pass on its right.</summary>
sealed class MissionPassCheckPointRow : RoadRow
{
    const float AppearTime = 0.4f;

    static readonly TextStyle futureStyle = Look.SmallText with { Size = 44, Top = "#3E7A62" };
    static readonly TextStyle reachedStyle = Look.OutlinedText with { Size = 42, Stroke = "#A4560C", StrokeWidth = 10 };

    /// <summary>Decorations beside the road and their heights.</summary>
    static readonly (string Picture, float Height)[] decorations =
        [("kit/mushroom", 76), ("kit/butterfly", 66), ("kit/flower", 80), ("kit/lantern", 100), ("pass/snail", 66)];

    readonly GiftCard freeGiftCard, vipGiftCard;
    readonly Image marker, startStar, decoration;
    readonly Label numberLabel;
    bool isReached;

    public MissionPassCheckPointRow(MissionPassPopup popup) : base(popup)
    {
        Children =
        [
            decoration = new("kit/mushroom"),
            marker = new("pass/check-point-ahead")
            {
                Y = RowHeight / 2,
                Children =
                [
                    numberLabel = new() { Anchor = Anchor.Center },
                    startStar = new("kit/star") { Anchor = Anchor.Center, Y = 5, Size = new(50, 50) },
                ],
            },
            freeGiftCard = new(popup, isVip: false) { Position = new(-358, RowHeight / 2) },
            vipGiftCard = new(popup, isVip: true) { Position = new(316, RowHeight / 2) },
        ];
    }

    public override void Refresh()
    {
        freeGiftCard.Show(new(Item, IsVip: false), isAnimated: true);
        vipGiftCard.Show(new(Item, IsVip: true), isAnimated: true);
        if (isReached || !UpdateMarker()) return;
        marker.Appear(seconds: AppearTime);
        Sparkles.EmitMany(marker);
    }

    protected override void Show(int index)
    {
        base.Show(index);
        freeGiftCard.Show(new(index, IsVip: false));
        vipGiftCard.Show(new(index, IsVip: true));
        (startStar.Active, numberLabel.Active, numberLabel.Text) = (index == 0, index > 0, $"{index}");
        marker.X = GetPoint(index).X;
        UpdateMarker();

        var (picture, height) = decorations[index % decorations.Length];
        decoration.Picture = Picture.Find(SeasonArt.FindPicture(picture));
        decoration.Size = decoration.Picture.Size * (height / decoration.Picture.Size.Y);
        // Place the decoration on the side where the curve of the road leaves more space.
        decoration.Position = new(marker.X > RoadMiddle ? RoadMiddle - 104 : RoadMiddle + 98, RowHeight / 2 + 36);
    }

    /// <summary>Returns whether the player has reached the checkpoint.</summary>
    bool UpdateMarker()
    {
        isReached = Item < Popup.ShownState.Position.Index;
        marker.Picture = Picture.Find(isReached ? "level/combo-flower" : "pass/check-point-ahead");
        marker.Size = isReached ? new(134, 134) : new(112, 112);
        (numberLabel.Style, numberLabel.Y) = isReached ? (reachedStyle, 5) : (futureStyle, -2);
        return isReached;
    }
}
