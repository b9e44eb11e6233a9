using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The picture on the week's button at home: how full the present check point is, and what it pays. What flies in fills it, one
/// check point after the other.</summary>
sealed class WeeklyIcon : Box
{
    const float FillTime = 0.35f;

    readonly WeeklyChallengeGameEvent week;
    readonly Box state;
    readonly ProgressBar bar;
    readonly Label count;
    readonly Image guest, reward, doubled;

    /// <summary>The week that it shows, and how many guests of it.</summary>
    WeeklyChallengeEventConfig? plan;
    int shown;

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
                    count = new("", Look.Mark with { Size = 26, StrokeWidth = 7 }) { Anchor = Anchor.Center, X = -8, Y = -2 },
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

    /// <summary>Fills it with what has flown in since it was last seen; null when there is nothing.</summary>
    public IEnumerator<Wait>? Fill() => IsActive && plan is not null && shown < week.SeenAtHome ? FillUp(plan) : null;

    void Refresh()
    {
        if (week.Config is not { } config) return;
        doubled.Active = WeeklyChallengeGameEvent.DoubleCollect.IsRunning;
        state.Active = !week.IsLocked;
        guest.Y = week.IsLocked ? 0 : -16;
        if (config != plan || shown > week.SeenAtHome) Show(config, week.SeenAtHome);
        Above<SideButton>()?.IsGrey = week.IsLocked || !TimeServerManager.CheckInternetConnection();
    }

    IEnumerator<Wait> FillUp(WeeklyChallengeEventConfig plan)
    {
        Sounds.I.Play("HomeProgressAnimationBar");
        while (shown < week.SeenAtHome && plan.PositionAfter(shown) is { IsComplete: false } from)
        {
            var step = Math.Min(week.SeenAtHome - shown, from.Target - from.Current);
            yield return Scope.Change(from.Current, from.Current + step, FillTime, found =>
            {
                bar.Share = found / from.Target;
                count.Text = $"{(int)found}/{from.Target}";
            });
            if (from.Current + step == from.Target)
            {
                Sounds.I.Play("HomeProgressAnimationHitIcon");
                Sparkles.ThrowFew(reward);
                yield return reward.Punch(0.4f, 0.25f);
            }
            Show(plan, shown + step);
        }
    }

    void Show(WeeklyChallengeEventConfig config, int found)
    {
        (plan, shown) = (config, found);
        // New pictures come in their colours: the next look greys all of them again where need be.
        Above<SideButton>()?.IsGrey = false;
        guest.Picture = Picture.Find(week.Look.Head);
        var position = config.PositionAfter(found);
        bar.Share = position.Share;
        count.Text = position.IsComplete ? "" : $"{position.Current}/{position.Target}";
        reward.Picture = Picture.Find(position.IsComplete ? "icons/check" : config.RewardOf(position.Index).Kind.Picture);
    }
}
