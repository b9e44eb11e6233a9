using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>Large card in the calendar with today's gift.</summary>
public sealed class TodayCard : Box
{
    /// <summary>Pictures that spray out of the gift when it opens. Empty except on the last day of the week.</summary>
    readonly string[] fountainPictures;
    readonly Vector2 checkMarkPosition;

    /// <param name="isTopRow">Whether the card is in the first row of the calendar. The gift is smaller then, to leave space for its lid.</param>
    public TodayCard(int day, RewardList content, bool isTopRow, bool isLastDay) : base("today")
    {
        Size = new(892, isLastDay ? 674 : 430);
        checkMarkPosition = isLastDay ? new(200, 330) : new(-24, 336);
        fountainPictures = isLastDay ? [.. content.All.Select(reward => reward.Kind.Picture), "effects/petal-rose", "effects/petal-berry"] : [];
        Children =
        [
            new Box { Anchor = Anchor.Fill, Size = new(60, 60), Children = [new Skin("effects/glow") { Tint = "#FFF08A", Size = new(200, 260) }] },
            new Skin("kit/cell-chosen"),
            new Box
            {
                Anchor = Anchor.Fill, Size = new(-42, -58), Y = -8, ClipsChildren = true,
                Children =
                [
                    new Image("effects/rays") { Position = new(isLastDay ? 0 : -150, 210), Size = new(1080, 1080), Tint = "#FFF8D0", Alpha = 0.6f },
                ],
            },
            Gift = isLastDay
                ? new(content.All, isBasket: true) { Y = 190, Zoom = 0.94f }
                : new(content.All) { Position = new(-160, isTopRow ? 214 : 176), Zoom = isTopRow ? 0.76f : 0.96f },
            new Skin("kit/label")
            {
                Anchor = Anchor.Top, Position = new(isLastDay ? 312 : 262, 70), Size = new(212, 66),
                Children =
                [
                    new Label($"Day {NumberLabel.GroupThousands(day)}", Look.SmallText with { Size = 38 }) { Anchor = Anchor.Center, Y = -2 },
                ],
            },
            isLastDay ? CreateRewardsBelow(content.All) : CreateRewardsBeside(content.All),
        ];
    }

    public TodayGift Gift { get; }

    public void Open()
    {
        Gift.Play("open");
        if (fountainPictures.Length > 0) Scope.After(TodayGift.OpensAt, () => Add(Fountain.Create(fountainPictures)).Position = new(0, 90));
    }

    /// <summary>Marks the gift as claimed.</summary>
    public void ShowCheck() => Add(new Image("icons/check") { Position = checkMarkPosition, Size = new(150, 150) }).Appear();

    static Box CreateRewardsBeside(Reward[] rewards) => rewards is [{ } coins] && coins.Kind == Rewards.I.Coins
        ? new Label(coins.Amount, Look.Title(Look.Honey, 116)) { Position = new(262, 240), Size = new(350, 140), ShrinksToFit = true }
        : new Grid
        {
            Position = new(262, 254), Columns = rewards.Length > 2 ? 3 : 2, CellSize = rewards.Length > 2 ? new(116, 124) : new(164, 164),
            Children = [.. rewards.Select(reward => new RewardView(reward) { Size = rewards.Length > 2 ? new(108, 108) : new(150, 150) })],
        };

    /// <summary>Lists the rewards below the gift, for the last day of the week.</summary>
    static Grid CreateRewardsBelow(Reward[] rewards)
    {
        var width = MathF.Min(240, 830f / rewards.Length);
        return new()
        {
            Y = 532, Columns = rewards.Length, CellSize = new(width, 180),
            Children = [.. rewards.Select(reward => new RewardView(reward) { Zoom = MathF.Min(1.4f, width / 130) })],
        };
    }
}
