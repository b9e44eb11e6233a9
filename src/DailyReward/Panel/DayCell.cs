using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>A day before or after today. A tap on one that is still to come tells what it holds.</summary>
public sealed class DayCell : Control
{
    const float PastHeight = 182, AheadHeight = 232;

    readonly RewardList content;

    public DayCell(int day, RewardList content, bool isPast, float width) : base($"Day {day}")
    {
        this.content = content;
        IsLast = !isPast && day % DailyRewardConfig.TotalDay == 0;
        Size = new(width, isPast ? PastHeight : AheadHeight);
        var first = content.All[0];
        Children = isPast
            ?
            [
                new Skin("kit/cell-done"),
                new Label(Name, Look.Text with { Size = 32, Top = "#3E7A62" }) { Y = 36 },
                new Image(first.Kind.Picture) { Y = 102, Size = new(98, 98), Alpha = 0.55f },
                new Image("icons/check") { Position = new(MathF.Min(32, width / 2 - 43), 112), Size = new(88, 88) },
            ]
            : IsLast
            ?
            [
                new SoftShadow(),
                new Skin("kit/cell-berry"),
                new Label(Name, Look.Title(Look.Berry, 40)) { Anchor = Anchor.Left, X = 84, Size = new(130, 60), Shrinks = true },
                new Box { Anchor = Anchor.Fill, Size = new(-150, 14), Position = new(62, -22), Children = [new Icon("shop/gift-basket")] },
            ]
            :
            [
                new SoftShadow(),
                new Skin("kit/cell"),
                new Label(Name, Look.Text with { Size = 32 }) { Y = 40 },
                new RewardView(first) { Y = 134, Size = new(112, 112) },
            ];
        Add(new PressFeel());
        if (!isPast) Clicked += () => Tell();
    }

    /// <summary>The best day of the week is still to come.</summary>
    public bool IsLast { get; }

    /// <summary>Shows what the day holds.</summary>
    public Bubble Tell()
    {
        var things = content.All.Select(reward => new RewardView(reward) { Size = new(102, 102) });
        return Bubble.Show(this, new Grid { Columns = 5, Cell = new(112, 104), Children = [.. things] }, isBelow: true);
    }
}
