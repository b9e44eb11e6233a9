using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>Today's gift, the widest card of the calendar.</summary>
public sealed class TodayCard : Box
{
    /// <param name="isFirst">Nothing lies above it into which its lid could rise.</param>
    public TodayCard(int day, RewardList content, bool isFirst) : base("today")
    {
        Size = new(892, 430);
        var rewards = content.All;
        Children =
        [
            new Box { Anchor = Anchor.Fill, Size = new(60, 60), Children = [new Skin("effects/glow") { Tint = "#FFF08A", Size = new(200, 260) }] },
            new Skin("kit/cell-chosen"),
            new Box
            {
                Anchor = Anchor.Fill, Size = new(-42, -58), Y = -8, Clips = true,
                Children = [new Image("effects/rays") { Position = new(-150, 210), Size = new(1080, 1080), Tint = "#FFF8D0", Alpha = 0.6f }],
            },
            Gift = new() { Position = new(-160, isFirst ? 214 : 176), Zoom = isFirst ? 0.76f : 0.96f },
            new Skin("kit/label")
            {
                Anchor = Anchor.Top, Position = new(262, 70), Size = new(212, 66),
                Children = [new Label($"Day {day}", Look.Tag with { Size = 38 }) { Anchor = Anchor.Center, Y = -2 }],
            },
            rewards is [{ } coins] && coins.Kind == Rewards.I.Coins
                ? new Label(coins.Amount, Look.Title(Look.Honey, 116)) { Position = new(262, 240), Size = new(350, 140), Shrinks = true }
                : new Grid
                {
                    Position = new(262, 254), Columns = rewards.Length > 2 ? 3 : 2, Cell = rewards.Length > 2 ? new(116, 124) : new(164, 164),
                    Children = [.. rewards.Select(reward => new RewardView(reward) { Size = rewards.Length > 2 ? new(108, 108) : new(150, 150) })],
                },
        ];
    }

    public TodayGift Gift { get; }
}
