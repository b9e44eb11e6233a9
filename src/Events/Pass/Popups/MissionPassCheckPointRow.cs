using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A check point on the road: the gift for everyone on its left, the better one on its right.</summary>
sealed class MissionPassCheckPointRow : RoadRow
{
    const float OpenTime = 0.4f;

    static readonly TextStyle ahead = Look.Tag with { Size = 44, Top = "#3E7A62" };
    static readonly TextStyle reached = Look.Mark with { Size = 42, Stroke = "#A4560C", StrokeWidth = 10 };

    /// <summary>What grows and rests beside the road, and how high it is.</summary>
    static readonly (string Picture, float Height)[] wayside =
        [("kit/mushroom", 76), ("kit/butterfly", 66), ("kit/flower", 80), ("kit/lantern", 100), ("pass/snail", 66)];

    readonly GiftCard free, vip;
    readonly Image point, start, beside;
    readonly Label number;
    bool isReached;

    public MissionPassCheckPointRow(MissionPassPopup popup) : base(popup)
    {
        Children =
        [
            beside = new("kit/mushroom"),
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
        free.Show(new(Item, IsVip: false), isNews: true);
        vip.Show(new(Item, IsVip: true), isNews: true);
        if (isReached || !ShowPoint()) return;
        point.Appear(seconds: OpenTime);
        Sparkles.ThrowMany(point);
    }

    protected override void Show(int index)
    {
        base.Show(index);
        free.Show(new(index, IsVip: false));
        vip.Show(new(index, IsVip: true));
        (start.Active, number.Active, number.Text) = (index == 0, index > 0, $"{index}");
        point.X = PointAt(index).X;
        ShowPoint();

        var (picture, height) = wayside[index % wayside.Length];
        beside.Picture = Picture.Find(SeasonArt.Of(picture));
        beside.Size = beside.Picture.Size * (height / beside.Picture.Size.Y);
        // The road leaves more room on the side from which it swings away.
        beside.Position = new(point.X > Middle ? Middle - 104 : Middle + 98, Length / 2 + 36);
    }

    bool ShowPoint()
    {
        isReached = Item < Popup.Shown.Position.Index;
        point.Picture = Picture.Find(isReached ? "level/combo-flower" : "pass/check-point-ahead");
        point.Size = isReached ? new(134, 134) : new(112, 112);
        (number.Style, number.Y) = isReached ? (reached, 5) : (ahead, -2);
        return isReached;
    }
}
