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
    readonly Box all, state;
    readonly ProgressBar bar;
    readonly Label count;
    readonly Image reward, doubled;
    int shown = -1;

    public WeeklyIcon(WeeklyChallengeGameEvent week)
    {
        this.week = week;
        Anchor = Anchor.Fill;
        Children =
        [
            all = new()
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new Image("weekly/counter-ladybird") { Anchor = Anchor.Center, Y = -16, Size = new(84, 84) },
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
                ],
            },
        ];
    }

    protected override void OnCreate()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    /// <summary>Fills it with what has flown in since it was last seen; null when there is nothing.</summary>
    public IEnumerator<Wait>? Fill() => IsActive && shown >= 0 && shown < week.SeenAtHome ? FillUp() : null;

    void Refresh()
    {
        if (week.Config is null) return;
        doubled.Active = WeeklyChallengeGameEvent.DoubleCollect.IsRunning;
        state.Active = !week.IsLocked;
        all.Light = TimeServerManager.CheckInternetConnection() ? Color.White : "#747474";
        // A new week has begun, or it was not seen yet.
        if (shown < 0 || shown > week.SeenAtHome) Show(week.SeenAtHome);
    }

    IEnumerator<Wait> FillUp()
    {
        while (shown < week.SeenAtHome && week.Config?.PositionAfter(shown) is { IsComplete: false } from)
        {
            var step = Math.Min(week.SeenAtHome - shown, from.Target - from.Current);
            yield return bar.FillTo((from.Current + step) / (float)from.Target, FillTime);
            if (from.Current + step == from.Target)
            {
                Sounds.I.Play("Sparkle Pop");
                Sparkles.ThrowFew(reward);
                yield return reward.Punch(0.4f, 0.25f);
            }
            Show(shown + step);
        }
    }

    void Show(int found)
    {
        shown = found;
        var position = week.Config!.PositionAfter(found);
        bar.Share = position.Share;
        count.Text = position.IsComplete ? "" : $"{position.Current}/{position.Target}";
        reward.Picture = Picture.Find(position.IsComplete ? "icons/check" : week.Config.RewardOf(position.Index).Kind.Picture);
    }
}
