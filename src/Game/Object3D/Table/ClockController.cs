using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Counts down the time of a 3D game on the table, and converts the rest into stars after a win.</summary>
public sealed class ClockController : Box
{
    const float SecondsPerStar = 30, RunDownSeconds = 1;
    /// <summary>Number of last seconds in which the clock is red, and in which it ticks.</summary>
    const int WarningSeconds = 30, TickingSeconds = 5;
    /// <summary>From this number of seconds on, the time counts as unlimited and no clock is shown.</summary>
    public const float UnlimitedSeconds = 3600;

    readonly Skin bar;
    readonly Label label;
    readonly Image icon;
    float frozenSecondsLeft;
    bool isAddingTime;
    int shownSeconds;

    public ClockController() : base("Clock")
    {
        Size = new(440, 116);
        Children =
        [
            bar = new("table/clock"),
            icon = new("icons/clock") { Anchor = Anchor.Left, Position = new(43, -6), Size = new(126, 126) },
            label = new("", Look.Title(Look.Leaf, 73)) { Anchor = Anchor.Center, Position = new(42, -4) },
        ];
    }

    /// <summary>Raised when the time is over.</summary>
    public event Action? TimeUp;

    /// <summary>Raised when <see cref="IsFreeze"/> may have changed.</summary>
    public event Action? FreezeChanged;

    public float RemainTime { get; private set; }
    public bool IsTimeUp { get; private set; }
    public bool IsFreeze => frozenSecondsLeft > 0;

    /// <summary>Whether the clock is stopped. Popups, pages and other windows in front also stop it, without changing this value.</summary>
    public bool IsPause { get; set; } = true;

    /// <summary>Number of stars for the remaining time: one for each half minute or part of it.</summary>
    public int StarCount => Active ? (int)MathF.Ceiling(RemainTime / SecondsPerStar) : 0;

    public void Init(float seconds)
    {
        (RemainTime, IsTimeUp, IsPause) = (seconds, false, true);
        Active = seconds < UnlimitedSeconds;
        EndFreeze();
        Show();
    }

    /// <summary>Advances the clock, or the countdown to the end of its freeze.</summary>
    public void Step(float seconds)
    {
        if (IsPause || isAddingTime || IsTimeUp || !Active) return;
        if (IsFreeze)
        {
            frozenSecondsLeft -= seconds;
            if (!IsFreeze) EndFreeze();
            return;
        }
        RemainTime = MathF.Max(0, RemainTime - seconds);
        Show();
        if (RemainTime > 0) return;
        IsTimeUp = true;
        TimeUp?.Invoke();
    }

    public void AddTime(float seconds)
    {
        isAddingTime = true;
        IsTimeUp = false;
        this.Punch(0.15f, 0.4f);
        var from = RemainTime;
        // Add the time at once. The number on the clock rises more slowly.
        RemainTime += seconds;
        Scope.Change(from, RemainTime, 1, secondsLeft => Show(secondsLeft)).Then(() => isAddingTime = false);
    }

    /// <summary>Adds time, shown as a clock that flies in from the middle of the screen.</summary>
    public void AddTimeWithFlight(float seconds)
    {
        const float growTime = 0.3f, flightTime = 0.5f;
        isAddingTime = true;
        var flyingIcon = FindParent<Canvas>()!.Add(new Image("icons/clock") { Y = 1000, Zoom = 0 });
        flyingIcon.Sequence().Append(flyingIcon.ScaleTo(4, growTime).With(Ease.OutBack))
            .Append(flyingIcon.ScaleTo(1, flightTime).With(Ease.InSine)).Join(flyingIcon.FlyTo(icon.CanvasPosition, flightTime).With(Ease.InSine))
            .Then(() =>
            {
                flyingIcon.Destroy();
                Sounds.I.Play("blaster");
                Sparkles.EmitMany(icon);
                AddTime(seconds);
            });
    }

    public void StartFreeze()
    {
        Sounds.I.Play("clockFrozen");
        frozenSecondsLeft = BoosterType.FreezeSeconds;
        UpdatePicture();
        FreezeChanged?.Invoke();
    }

    /// <summary>Runs the clock down to 0 after a win, and calls back for each star that the player gets for the time.</summary>
    public IEnumerator<Wait> OnClear(Action onStar)
    {
        EndFreeze();
        var (starsLeft, runDownSpeed) = (StarCount, RemainTime / RunDownSeconds);
        while (RemainTime > 0)
        {
            RemainTime = MathF.Max(0, RemainTime - runDownSpeed * Game.Clock.Delta);
            Show();
            for (; starsLeft > StarCount; starsLeft--) onStar();
            yield return Wait.Frame;
        }
    }

    protected override void OnFrame()
    {
        if (!Game.FrameInput.IsInBackground && Game.Find<StateManager>() is null or { IsPopUpShowing: false, IsInputBlocked: false })
            Step(Game.Clock.Delta);
    }

    void EndFreeze()
    {
        frozenSecondsLeft = 0;
        UpdatePicture();
        FreezeChanged?.Invoke();
    }

    void Show() => Show(RemainTime);

    void Show(float secondsLeft)
    {
        var seconds = (int)MathF.Ceiling(secondsLeft);
        if (seconds == shownSeconds) return;
        var isTick = seconds == shownSeconds - 1;
        shownSeconds = seconds;
        label.Text = $"{seconds / 60:D2}:{seconds % 60:D2}";
        UpdatePicture();
        if (IsPause || !isTick || seconds > WarningSeconds || seconds == 0) return;
        icon.Punch(0.12f, 0.3f);
        if (seconds <= TickingSeconds) Sounds.I.Play("Clock");
    }

    void UpdatePicture() =>
        bar.Picture = Picture.Find(IsFreeze ? "table/clock-frozen" : shownSeconds <= WarningSeconds && !IsPause ? "table/clock-late" : "table/clock");
}
