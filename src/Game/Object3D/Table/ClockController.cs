using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The clock of a game on the table. It runs backward, can be stopped for a while, and turns what is left into stars.</summary>
public sealed class ClockController : Box
{
    const float FreezeSeconds = 10, SecondsAStar = 30, ClearSeconds = 1;
    /// <summary>From here on the clock is red, and from there on it can be heard.</summary>
    const int Late = 30, Ticking = 5;
    /// <summary>More time than this has no end to speak of.</summary>
    public const float Endless = 3600;

    readonly Skin bar;
    readonly Label text;
    readonly Image icon;
    float frozen;
    bool isAddingTime;
    int shown;

    public ClockController() : base("Clock")
    {
        Size = new(440, 116);
        Children =
        [
            bar = new("table/clock"),
            icon = new("icons/clock") { Anchor = Anchor.Left, Position = new(43, -6), Size = new(126, 126) },
            text = new("", Look.Title(Look.Leaf, 73)) { Anchor = Anchor.Center, Position = new(42, -4) },
        ];
    }

    /// <summary>It is over. Nobody is told twice.</summary>
    public event Action? TimeUp;

    /// <summary>It was stopped by a booster, or runs again.</summary>
    public event Action? FreezeChanged;

    public float RemainTime { get; private set; }
    public bool IsTimeUp { get; private set; }
    public bool IsFreeze => frozen > 0;

    /// <summary>Stands still, for a popup or for the end of the game.</summary>
    public bool IsPause { get; set; } = true;

    /// <summary>One star for each half minute that is left, and one for the rest.</summary>
    public int StarCount => Active ? (int)MathF.Ceiling(RemainTime / SecondsAStar) : 0;

    public void Init(float seconds)
    {
        (RemainTime, IsTimeUp, IsPause) = (seconds, false, true);
        Active = seconds < Endless;
        EndFreeze();
        Show();
    }

    /// <summary>Lets time pass.</summary>
    public void Step(float seconds)
    {
        if (IsPause || isAddingTime || IsTimeUp || !Active) return;
        if (IsFreeze)
        {
            frozen -= seconds;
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
        // It counts at once.
        RemainTime += seconds;
        Scope.Change(from, RemainTime, 1, now => Show(now)).Then(() => isAddingTime = false);
    }

    /// <summary>More time flies in from the middle of the screen.</summary>
    public void FetchTime(float seconds)
    {
        const float grow = 0.3f, fly = 0.5f;
        isAddingTime = true;
        var flying = Above<Canvas>()!.Add(new Image("icons/clock") { Y = 1000, Zoom = 0 });
        flying.Sequence().Append(flying.ScaleTo(4, grow).With(Ease.OutBack))
            .Append(flying.ScaleTo(1, fly).With(Ease.InSine)).Join(flying.FlyTo(icon.CanvasPosition, fly).With(Ease.InSine))
            .Then(() =>
            {
                flying.Destroy();
                Sounds.I.Play("blaster");
                Sparkles.ThrowMany(icon);
                AddTime(seconds);
            });
    }

    public void StartFreeze()
    {
        Sounds.I.Play("clockFrozen");
        frozen = FreezeSeconds;
        Dress();
        FreezeChanged?.Invoke();
    }

    /// <summary>Runs down to nothing, and tells whenever another star is won.</summary>
    public IEnumerator<Wait> OnClear(Action addStar)
    {
        EndFreeze();
        var (stars, step) = (StarCount, RemainTime / ClearSeconds);
        while (RemainTime > 0)
        {
            RemainTime = MathF.Max(0, RemainTime - step * Game.Clock.Delta);
            Show();
            for (; stars > StarCount; stars--) addStar();
            yield return Wait.Frame;
        }
    }

    protected override void OnFrame()
    {
        if (Game.Find<StateManager>() is not { IsPopUpShowing: true }) Step(Game.Clock.Delta);
    }

    void EndFreeze()
    {
        frozen = 0;
        Dress();
        FreezeChanged?.Invoke();
    }

    void Show() => Show(RemainTime);

    void Show(float time)
    {
        var seconds = (int)MathF.Ceiling(time);
        if (seconds == shown) return;
        var isTick = seconds == shown - 1;
        shown = seconds;
        text.Text = $"{seconds / 60:D2}:{seconds % 60:D2}";
        Dress();
        if (IsPause || !isTick || seconds > Late || seconds == 0) return;
        icon.Punch(0.12f, 0.3f);
        if (seconds <= Ticking) Sounds.I.Play("Clock");
    }

    void Dress() => bar.Picture = Picture.Find(IsFreeze ? "table/clock-frozen" : shown <= Late && !IsPause ? "table/clock-late" : "table/clock");
}
