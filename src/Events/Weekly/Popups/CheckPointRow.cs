using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Row with a checkpoint of the weekly challenge: its number on a twig, and its reward on a leaf.</summary>
sealed class CheckPointRow : ListRow<int>
{
    const float RowHeight = 128, ActiveRowHeight = 292;
    /// <summary>Horizontal distance of a checkpoint's number from the middle of the row.</summary>
    const float NumberDistance = 40;
    /// <summary>Horizontal distance of a leaf's middle from the middle of the row.</summary>
    const float LeafMiddle = 196, ActiveLeafMiddle = 214;

    static readonly TextStyle futureAmountStyle = Look.OutlinedText with { Size = 46, StrokeWidth = 11 };

    readonly WeeklyChallengeEventConfig config;
    readonly RoadPosition position;
    readonly Image twig, leaf, icon, checkMark, ground, animalAtGoal;
    readonly Label amountLabel, progressLabel;
    readonly Row rewardRow, counter;
    readonly LadybirdWalk walk;
    /// <summary>Numbers of this checkpoint and of the previous one. The latter is shown again here, because the animal's path partly covers that
    /// row.</summary>
    readonly CheckPointNumber number, previousNumber;

    public CheckPointRow(WeeklyChallengeEventConfig config, RoadPosition position, WeeklyAnimal animal)
    {
        (this.config, this.position) = (config, position);
        Children =
        [
            twig = new("weekly/step") { Y = RowHeight / 2 },
            leaf = new("weekly/leaf-to-come") { Pivot = new(0, 104 / 210f) },
            rewardRow = new()
            {
                Gap = 10,
                Children = [icon = new("kit/coin"), amountLabel = new() { AutoSize = true }, checkMark = new("icons/check") { Size = new(80, 80) }],
            },
            walk = new(animal.WalkingPicture) { Y = ActiveRowHeight / 2 },
            counter = new()
            {
                Y = 186, Gap = 10,
                Children =
                [
                    new Image(animal.CounterPicture) { Size = new(100, 100) },
                    progressLabel = new("", Look.Title(Look.Honey, 92)) { AutoSize = true },
                ],
            },
            ground = new("weekly/ground") { X = NumberDistance + 24, Size = new(300, 120) },
            animalAtGoal = new(animal.WalkingPicture) { Y = -160, Rotation = -8 },
            number = new() { Y = 2 },
            previousNumber = new() { Y = ActiveRowHeight + 2 },
        ];
    }

    /// <summary>Animates the animal's walk to the current progress, in front of the other rows.</summary>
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
        var reward = config.GetReward(index);

        Height = isActive ? ActiveRowHeight : RowHeight;
        (twig.Active, walk.Active, counter.Active) = (!isActive, isActive, isActive);
        twig.Picture = Picture.Find(isDone ? "weekly/step-done" : "weekly/step");
        twig.Scale = walk.Scale = new(side, 1);
        counter.X = side * 225;
        if (isActive)
        {
            walk.Show(position);
            progressLabel.Text = $"{position.Current}/{position.Target}";
        }

        leaf.Picture = Picture.Find($"weekly/leaf-{state}");
        (leaf.X, leaf.Scale, leaf.Size) = (side * (NumberDistance + 1), new(side, 1), isActive ? new(357, 197) : new(327, 181));
        number.Show(index, position.Index);
        previousNumber.Show(index - 1, position.Index);
        (number.X, previousNumber.X, previousNumber.Active) = (side * NumberDistance, -side * NumberDistance, isActive && index > 0);

        var isLast = index == config.Checkpoints.Length - 1;
        animalAtGoal.Active = isLast && position.IsComplete;
        animalAtGoal.X = side * 205;
        icon.Picture = Picture.Find(isLast && reward.Kind == Rewards.I.Coins ? "kit/chest-closed" : reward.Kind.Picture);
        (icon.Size, icon.Alpha) = (new Vector2(isActive ? 120 : 100), isDone ? 0.42f : 1);
        (amountLabel.Text, amountLabel.Style) = (reward.Amount, isActive ? Look.Title(Look.Honey, 62) : futureAmountStyle);
        (amountLabel.Active, checkMark.Active) = (!isDone, isDone);
        rewardRow.X = side * (isActive ? ActiveLeafMiddle : LeafMiddle);
        (ground.Active, ground.Y) = (index == 0, Height);
    }
}
