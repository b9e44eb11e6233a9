using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Picture on the button of the weekly challenge: progress towards the current checkpoint, and its reward.</summary>
sealed class WeeklyIcon : Box
{
    const float FillTime = 0.35f;

    readonly WeeklyChallengeGameEvent week;
    readonly Box progressArea;
    readonly ProgressBar progressBar;
    readonly Label countLabel;
    readonly Image animalImage, rewardImage, doubleSign;

    /// <summary>Configuration and number of found animals that the picture shows now.</summary>
    WeeklyChallengeEventConfig? shownConfig;
    int shownCount;

    public WeeklyIcon(WeeklyChallengeGameEvent week)
    {
        this.week = week;
        Anchor = Anchor.Fill;
        Children =
        [
            animalImage = new(week.Animal.CounterPicture) { Anchor = Anchor.Center, Size = new(84, 84) },
            progressArea = new()
            {
                Anchor = Anchor.Bottom, Y = -18, Size = new(112, 34),
                Children =
                [
                    progressBar = new() { Anchor = Anchor.Fill, Size = default },
                    countLabel = new("", Look.OutlinedText with { Size = 26, StrokeWidth = 7 }) { Anchor = Anchor.Center, X = -8, Y = -2 },
                    rewardImage = new("kit/coin") { Anchor = Anchor.Right, X = -4, Size = new(46, 46) },
                ],
            },
            doubleSign = new("weekly/double-sign") { Anchor = Anchor.TopLeft, Position = new(14, 18), Size = new(52, 52), Active = false },
        ];
    }

    protected override void OnCreate()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    /// <summary>Returns a coroutine that adds newly found animals to the progress bar; null if there is nothing to animate.</summary>
    public IEnumerator<Wait>? TryAnimateProgress() =>
        IsActive && shownConfig is not null && shownCount < week.CountToShow ? AnimateProgress(shownConfig) : null;

    void Refresh()
    {
        if (week.Config is not { } config) return;
        doubleSign.Active = WeeklyChallengeGameEvent.DoubleCollect.Left > TimeSpan.Zero;
        progressArea.Active = !week.IsLocked;
        animalImage.Y = week.IsLocked ? 0 : -16;
        if (config != shownConfig || shownCount > week.CountToShow) Show(config, week.CountToShow);
    }

    IEnumerator<Wait> AnimateProgress(WeeklyChallengeEventConfig config)
    {
        Sounds.I.Play("HomeProgressAnimationBar");
        while (shownCount < week.CountToShow && config.GetPosition(shownCount) is { IsComplete: false } position)
        {
            var added = Math.Min(week.CountToShow - shownCount, position.Target - position.Current);
            yield return Scope.Change(position.Current, position.Current + added, FillTime, current =>
            {
                progressBar.Progress = current / position.Target;
                countLabel.Text = $"{(int)current}/{position.Target}";
            });
            if (position.Current + added == position.Target)
            {
                Sounds.I.Play("HomeProgressAnimationHitIcon");
                Sparkles.EmitFew(rewardImage);
                yield return rewardImage.Punch(0.4f, 0.25f);
            }
            Show(config, shownCount + added);
        }
    }

    void Show(WeeklyChallengeEventConfig config, int foundCount)
    {
        (shownConfig, shownCount) = (config, foundCount);
        // Show the button in colour before changing its pictures.
        var button = FindParent<SideButton>();
        var isGrey = button?.IsGrey == true;
        button?.IsGrey = false;
        animalImage.Picture = Picture.Find(week.Animal.CounterPicture);
        var position = config.GetPosition(foundCount);
        progressBar.Progress = position.Fraction;
        countLabel.Text = position.IsComplete ? "" : $"{position.Current}/{position.Target}";
        rewardImage.Picture = Picture.Find(position.IsComplete ? "icons/check" : config.GetReward(position.Index).Kind.Picture);
        button?.IsGrey = isGrey;
    }
}
