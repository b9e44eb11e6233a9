using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A check point: its number on the twig, its reward on a leaf beside it, and the twig down to the one before. Even ones stand on the
/// right.</summary>
sealed class CheckPointRow : ListRow<int>
{
    const float Step = 128, LongStep = 292;
    const float Aside = 40;
    /// <summary>How far from the twig the middle of a leaf lies.</summary>
    const float LeafMiddle = 196, ActiveLeafMiddle = 214;

    static readonly TextStyle amountToCome = Look.Mark with { Size = 46, StrokeWidth = 11 };

    readonly WeeklyChallengeEventConfig plan;
    readonly RoadPosition position;
    readonly Image twig, leaf, icon, check, ground, resting;
    readonly Label amount, count;
    readonly Row prize, counter;
    readonly LadybirdWalk walk;
    /// <summary>The one before it is shown, too, where the ladybird lies over its row.</summary>
    readonly CheckPointNumber number, former;

    public CheckPointRow(WeeklyChallengeEventConfig plan, RoadPosition position, WeekLook look)
    {
        (this.plan, this.position) = (plan, position);
        Children =
        [
            twig = new("weekly/step") { Y = Step / 2 },
            leaf = new("weekly/leaf-to-come") { Pivot = new(0, 104 / 210f) },
            prize = new()
            {
                Gap = 10,
                Children = [icon = new("kit/coin"), amount = new() { Hugs = true }, check = new("icons/check") { Size = new(80, 80) }],
            },
            walk = new(look.Walking) { Y = LongStep / 2 },
            counter = new()
            {
                Y = 186, Gap = 10,
                Children =
                [
                    new Image(look.Head) { Size = new(100, 100) },
                    count = new("", Look.Title(Look.Honey, 92)) { Hugs = true },
                ],
            },
            ground = new("weekly/ground") { X = Aside + 24, Size = new(300, 120) },
            resting = new(look.Walking) { Y = -160, Rotation = -8 },
            number = new() { Y = 2 },
            former = new() { Y = LongStep + 2 },
        ];
    }

    /// <summary>The ladybird walks up to where she stands, before the leaf of the last check point.</summary>
    public void Walk()
    {
        BringToFront();
        walk.Walk();
    }

    protected override void Show(int index)
    {
        var (isActive, isDone) = (index == position.Index, index < position.Index);
        var state = isActive ? "active" : isDone ? "done" : "to-come";
        var side = index % 2 == 0 ? -1 : 1;
        var reward = plan.RewardOf(index);

        Height = isActive ? LongStep : Step;
        (twig.Active, walk.Active, counter.Active) = (!isActive, isActive, isActive);
        twig.Picture = Picture.Find(isDone ? "weekly/step-done" : "weekly/step");
        twig.Scale = walk.Scale = new(side, 1);
        counter.X = side * 225;
        if (isActive)
        {
            walk.Show(position);
            count.Text = $"{position.Current}/{position.Target}";
        }

        leaf.Picture = Picture.Find($"weekly/leaf-{state}");
        (leaf.X, leaf.Scale, leaf.Size) = (side * (Aside + 1), new(side, 1), isActive ? new(357, 197) : new(327, 181));
        number.Show(index, position.Index);
        former.Show(index - 1, position.Index);
        (number.X, former.X, former.Active) = (side * Aside, -side * Aside, isActive && index > 0);

        var isLast = index == plan.Checkpoints.Length - 1;
        resting.Active = isLast && position.IsComplete;
        resting.X = side * 205;
        icon.Picture = Picture.Find(isLast && reward.Kind == Rewards.I.Coins ? "kit/chest-closed" : reward.Kind.Picture);
        (icon.Size, icon.Alpha) = (new Vector2(isActive ? 120 : 100), isDone ? 0.42f : 1);
        (amount.Text, amount.Style) = (reward.Amount, isActive ? Look.Title(Look.Honey, 62) : amountToCome);
        (amount.Active, check.Active) = (!isDone, isDone);
        prize.X = side * (isActive ? ActiveLeafMiddle : LeafMiddle);
        (ground.Active, ground.Y) = (index == 0, Height);
    }
}
