using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>A past or future day in the calendar. A tap on a future day shows its rewards.</summary>
public sealed class DayCell : Control
{
    const float PastHeight = 182, FutureHeight = 232;

    readonly RewardList content;

    public DayCell(int day, RewardList content, bool isPast, float width) : base($"Day {NumberLabel.GroupThousands(day)}")
    {
        this.content = content;
        IsLastDay = !isPast && day % DailyRewardConfig.TotalDay == 0;
        Size = new(width, isPast ? PastHeight : FutureHeight);
        var firstReward = content.All[0];
        Children = isPast
            ?
            [
                new Skin("kit/cell-done"),
                new Label(Name, Look.Text with { Size = 32, Top = "#3E7A62" }) { Y = 36, Size = new(width - 12, 44), ShrinksToFit = true },
                new Image(firstReward.Kind.Picture) { Y = 102, Size = new(98, 98), Alpha = 0.55f },
                new Image("icons/check") { Position = new(MathF.Min(32, width / 2 - 43), 112), Size = new(88, 88) },
            ]
            : IsLastDay
            ?
            [
                new SoftShadow(),
                new Skin("kit/cell-berry"),
                new Label(Name, Look.Title(Look.Berry, 40)) { Anchor = Anchor.Left, X = 84, Size = new(130, 60), ShrinksToFit = true },
                new Box { Anchor = Anchor.Fill, Size = new(-150, 14), Position = new(62, -22), Children = [new Icon("shop/gift-basket")] },
            ]
            :
            [
                new SoftShadow(),
                new Skin("kit/cell"),
                new Label(Name, Look.Text with { Size = 32 }) { Y = 40, Size = new(width - 12, 44), ShrinksToFit = true },
                new RewardView(firstReward) { Y = 134, Size = new(112, 112) },
            ];
        Add(new PressEffect());
        if (!isPast) Clicked += () => ShowRewards();
    }

    /// <summary>Whether this is the last day of the week.</summary>
    public bool IsLastDay { get; }

    /// <summary>Shows the day's rewards in a bubble.</summary>
    public Tooltip ShowRewards()
    {
        var views = content.All.Select(reward => new RewardView(reward) { Size = new(102, 102) });
        return Tooltip.Show(this, new Grid { Columns = 5, CellSize = new(112, 104), Children = [.. views] }, preferBelow: true);
    }
}
