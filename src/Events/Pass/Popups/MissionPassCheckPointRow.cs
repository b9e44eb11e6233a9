using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Row with a checkpoint: the gift for everyone on its left, the one for owners of the pass on its right.</summary>
sealed class MissionPassCheckPointRow : RoadRow
{
    const float OpenTime = 0.4f;

    static readonly TextStyle futureStyle = Look.SmallText with { Size = 44, Top = "#3E7A62" };
    static readonly TextStyle reachedStyle = Look.OutlinedText with { Size = 42, Stroke = "#A4560C", StrokeWidth = 10 };

    /// <summary>Decorations beside the road and their heights.</summary>
    static readonly (string Picture, float Height)[] decorations =
        [("kit/mushroom", 76), ("kit/butterfly", 66), ("kit/flower", 80), ("kit/lantern", 100), ("pass/snail", 66)];

    readonly GiftCard free, vip;
    readonly Image point, start, decoration;
    readonly Label number;
    bool isReached;

    public MissionPassCheckPointRow(MissionPassPopup popup) : base(popup)
    {
        Children =
        [
            decoration = new("kit/mushroom"),
            point = new("pass/check-point-ahead")
            {
                Y = Length / 2,
                Children =
                [
                    number = new() { Anchor = Anchor.Center },
                    start = new("kit/star") { Anchor = Anchor.Center, Y = 5, Size = new(50, 50) },
                ],
            },
            free = new(popup, isVip: false) { Position = new(-358, Length / 2) },
            vip = new(popup, isVip: true) { Position = new(316, Length / 2) },
        ];
    }

    public override void Refresh()
    {
        free.Show(new(Item, IsVip: false), isAnimated: true);
        vip.Show(new(Item, IsVip: true), isAnimated: true);
        if (isReached || !ShowPoint()) return;
        point.Appear(seconds: OpenTime);
        Sparkles.EmitMany(point);
    }

    protected override void Show(int index)
    {
        base.Show(index);
        free.Show(new(index, IsVip: false));
        vip.Show(new(index, IsVip: true));
        (start.Active, number.Active, number.Text) = (index == 0, index > 0, $"{index}");
        point.X = GetPoint(index).X;
        ShowPoint();

        var (picture, height) = decorations[index % decorations.Length];
        decoration.Picture = Picture.Find(SeasonArt.FindPicture(picture));
        decoration.Size = decoration.Picture.Size * (height / decoration.Picture.Size.Y);
        // The curve of the road leaves more space on this side.
        decoration.Position = new(point.X > Middle ? Middle - 104 : Middle + 98, Length / 2 + 36);
    }

    bool ShowPoint()
    {
        isReached = Item < Popup.ShownState.Position.Index;
        point.Picture = Picture.Find(isReached ? "level/combo-flower" : "pass/check-point-ahead");
        point.Size = isReached ? new(134, 134) : new(112, 112);
        (number.Style, number.Y) = isReached ? (reachedStyle, 5) : (futureStyle, -2);
        return isReached;
    }
}
