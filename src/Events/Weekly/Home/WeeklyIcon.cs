using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Picture on the week's home button: progress and reward of the current checkpoint. Animals that fly in fill it, one checkpoint after the
/// other.</summary>
sealed class WeeklyIcon : Box
{
    const float FillTime = 0.35f;

    readonly WeeklyChallengeGameEvent week;
    readonly Box state;
    readonly ProgressBar bar;
    readonly Label count;
    readonly Image guest, reward, doubled;

    /// <summary>Configuration and number of found guests that are shown.</summary>
    WeeklyChallengeEventConfig? shownConfig;
    int shownCount;

    public WeeklyIcon(WeeklyChallengeGameEvent week)
    {
        this.week = week;
        Anchor = Anchor.Fill;
        Children =
        [
            guest = new(week.Look.Head) { Anchor = Anchor.Center, Size = new(84, 84) },
            state = new()
            {
                Anchor = Anchor.Bottom, Y = -18, Size = new(112, 34),
                Children =
                [
                    bar = new() { Anchor = Anchor.Fill, Size = default },
                    count = new("", Look.OutlinedText with { Size = 26, StrokeWidth = 7 }) { Anchor = Anchor.Center, X = -8, Y = -2 },
                    reward = new("kit/coin") { Anchor = Anchor.Right, X = -4, Size = new(46, 46) },
                ],
            },
            doubled = new("weekly/double-sign") { Anchor = Anchor.TopLeft, Position = new(14, 18), Size = new(52, 52), Active = false },
        ];
    }

    protected override void OnCreate()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    /// <summary>Returns an animation that adds newly found guests; null if there are none.</summary>
    public IEnumerator<Wait>? TryAnimateProgress() =>
        IsActive && shownConfig is not null && shownCount < week.ShownAtHome ? AnimateProgress(shownConfig) : null;

    void Refresh()
    {
        if (week.Config is not { } config) return;
        doubled.Active = WeeklyChallengeGameEvent.DoubleCollect.IsRunning;
        state.Active = !week.IsLocked;
        guest.Y = week.IsLocked ? 0 : -16;
        if (config != shownConfig || shownCount > week.ShownAtHome) Show(config, week.ShownAtHome);
        FindParent<SideButton>()?.IsGrey = week.IsLocked || !TimeServerManager.CheckInternetConnection();
    }

    IEnumerator<Wait> AnimateProgress(WeeklyChallengeEventConfig config)
    {
        Sounds.I.Play("HomeProgressAnimationBar");
        while (shownCount < week.ShownAtHome && config.GetPosition(shownCount) is { IsComplete: false } from)
        {
            var step = Math.Min(week.ShownAtHome - shownCount, from.Target - from.Current);
            yield return Scope.Change(from.Current, from.Current + step, FillTime, found =>
            {
                bar.Progress = found / from.Target;
                count.Text = $"{(int)found}/{from.Target}";
            });
            if (from.Current + step == from.Target)
            {
                Sounds.I.Play("HomeProgressAnimationHitIcon");
                Sparkles.EmitFew(reward);
                yield return reward.Punch(0.4f, 0.25f);
            }
            Show(config, shownCount + step);
        }
    }

    void Show(WeeklyChallengeEventConfig config, int found)
    {
        (shownConfig, shownCount) = (config, found);
        // Remove the grey tint before changing pictures. The next refresh applies it again if necessary.
        FindParent<SideButton>()?.IsGrey = false;
        guest.Picture = Picture.Find(week.Look.Head);
        var position = config.GetPosition(found);
        bar.Progress = position.Share;
        count.Text = position.IsComplete ? "" : $"{position.Current}/{position.Target}";
        reward.Picture = Picture.Find(position.IsComplete ? "icons/check" : config.GetReward(position.Index).Kind.Picture);
    }
}
