namespace Trillium.Engine;

/// <summary>A change over time. It runs by itself from the coming tween step on, unless a <see cref="Sequence"/> takes it over.</summary>
public abstract class Tween(float length)
{
    enum Repeat : byte { Restart, ToAndFro, Add }

    double time;
    float delay;
    /// <summary>The seconds since its last step.</summary>
    float unseen;
    bool isSlow, isHeld;
    int rounds = 1;
    int round;
    Repeat repeat;
    Ease ease;
    bool begun;
    bool done;
    Action? onBegin, onStep, onEnd;

    /// <summary>The length of one round, without the delay. It is a double, in which sums of lengths are exact: where rounding misses an end,
    /// nobody is told of it.</summary>
    public double Length { get; protected set; } = length;
    /// <summary>What it changes; it ends silently when that is destroyed.</summary>
    public Node? Target { get; protected internal set; }
    public bool IsActive { get => field && Owner is not { IsOver: true }; private set; } = true;
    public bool IsPaused { get; private set; }
    /// <summary>The share of the round that has passed, before the ease.</summary>
    public float Progress { get; private set; }
    internal bool IsReal { get; private set; }
    /// <summary>Whether it is under way and will end; one that only waits to make a call moves nothing.</summary>
    internal bool IsMoving => begun && rounds >= 0 && IsActive && !IsPaused && this is not Call;
    internal Scope? Owner { get; set; }
    internal bool InSequence { get; set; }
    /// <summary>How long it takes with all its rounds; of an endless one only the first counts.</summary>
    internal double Whole => delay + Length * Math.Max(1, rounds);
    bool IsOver => done || !IsActive;

    public Tween After(float seconds) { delay = seconds; return this; }
    public Tween With(Ease curve) { ease = curve; return this; }
    /// <summary>Takes a step only in every second frame: for what always moves, and by so little that nobody sees the difference.</summary>
    public Tween Slowly() { isSlow = true; return this; }
    public Tween InRealTime() { IsReal = true; return this; }
    /// <summary>Plays it this many times from its start.</summary>
    public Tween Times(int count) { rounds = count; return this; }
    public Tween Forever() { rounds = -1; return this; }
    /// <summary>Every second round runs backward.</summary>
    public Tween ToAndFro() { repeat = Repeat.ToAndFro; return this; }
    /// <summary>Each round goes on from where the last one ended, as a wheel that turns.</summary>
    public Tween Adding() { repeat = Repeat.Add; return this; }
    public Tween OnBegin(Action call) { onBegin += call; return this; }
    public Tween OnStep(Action call) { onStep += call; return this; }
    public Tween Then(Action call) { onEnd += call; return this; }

    /// <summary>Ties it to another owner than its target: to a running level, say.</summary>
    public Tween In(Scope scope)
    {
        Owner = scope;
        return this;
    }

    public void Pause() => IsPaused = true;
    public void Resume() => IsPaused = false;

    /// <summary>Ends it where it stands, without any call.</summary>
    public void Kill() => IsActive = false;

    /// <summary>Jumps to the end; the calls still to come are made before this returns. An endless one ends with its present round.</summary>
    public void Complete()
    {
        if (!IsActive) return;
        if (rounds < 0) rounds = round + 1;
        GoTo(Whole);
    }

    internal void Advance(float seconds)
    {
        if (IsPaused) return;
        unseen += seconds;
        if (isSlow && (isHeld = !isHeld)) return;
        GoTo(time + unseen);
        unseen = 0;
    }

    /// <summary>Goes to a time counted from its start, delay included; a sequence that runs backward may go back.</summary>
    internal void GoTo(double to)
    {
        if (Target is { IsAlive: false }) Kill();
        if (!IsActive || (done && to >= time)) return;
        time = to;
        done = false;
        if (to < delay && !begun) return;
        if (!begun)
        {
            begun = true;
            Begin();
            onBegin?.Invoke();
        }

        // Every tween comes here in every frame. Plain comparisons take a fraction of Math.Min and Math.Max, which also provide for NaN.
        var passed = to > delay ? to - delay : 0;
        var last = rounds < 0 ? int.MaxValue : rounds - 1;
        // An endless one without a length makes one round a step, for it would never be through with them.
        var at = Length > 0 ? passed / Length : rounds < 0 ? round + 1 : last;
        var now = at < last ? (int)at : last;
        // Whatever it calls may end it or bring it to its end.
        while (round < now && !IsOver) FinishRound();
        if (IsOver) return;
        round = Math.Min(round, now);

        var isLast = rounds >= 0 && passed >= Length * rounds;
        if (Length > 0 || isLast) Show(isLast ? 1 : (float)(at - round));
        if (IsOver) return;
        done = isLast;
        onStep?.Invoke();
        if (!isLast || !IsActive) return;
        if (!InSequence) IsActive = false;
        End();
        onEnd?.Invoke();
    }

    /// <summary>Back to before its start, ready to run again with the values it began with.</summary>
    internal void Rewind()
    {
        time = 0;
        round = 0;
        done = false;
        if (begun) Restart();
    }

    void FinishRound()
    {
        Show(1);
        if (!IsOver) End();
        if (IsOver) return;
        round++;
        if (repeat == Repeat.Restart) Restart();
    }

    void Show(float share)
    {
        var backward = repeat == Repeat.ToAndFro && round % 2 == 1;
        Progress = backward ? 1 - share : share;
        Apply(ease.At(Progress) + (repeat == Repeat.Add ? round : 0), Progress);
    }

    /// <summary>The delay is over: the moment to read the start value.</summary>
    protected virtual void Begin() { }
    protected abstract void Apply(float eased, float share);
    /// <summary>A round has reached its end.</summary>
    protected virtual void End() { }
    /// <summary>Puts back what it changed.</summary>
    protected virtual void Restart() => Show(0);
}
