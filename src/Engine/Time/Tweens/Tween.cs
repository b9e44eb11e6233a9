namespace Trillium.Engine;

/// <summary>An animation: changes something over time. Starts by itself, or at its time in the <see cref="Sequence"/> that contains it.</summary>
public abstract class Tween(float length)
{
    enum Repeat : byte { Restart, PingPong, Add }

    double time;
    float delay;
    /// <summary>Seconds not yet applied, because <see cref="AtHalfFrameRate"/> skipped a frame.</summary>
    float pendingSeconds;
    bool isHalfRate, isFrameSkipped;
    /// <summary>How many times the change runs. -1 if it never ends.</summary>
    int roundCount = 1;
    int currentRound;
    Repeat repeat;
    Ease ease;
    bool hasBegun;
    bool isDone;
    Action? onBegin, onStep, onEnd;

    /// <summary>Seconds of one round, without the delay. A double, because rounding errors of floats could skip the end.</summary>
    public double Length { get; protected set; } = length;
    /// <summary>The node that the tween changes or belongs to, or null. If the node is destroyed, the tween ends without calling anything.</summary>
    public Node? Target { get; protected internal set; }
    /// <summary>Whether it has not ended. Stays true in a sequence, which may run it again.</summary>
    public bool IsActive { get => field && Owner is not { IsOver: true }; private set; } = true;
    public bool IsPaused { get; private set; }
    /// <summary>The position between the start (0) and the end (1) of the change, before easing.</summary>
    public float Progress { get; private set; }
    internal bool IsInRealTime { get; private set; }
    /// <summary>Whether it is changing something now and will end. False for delayed calls.</summary>
    internal bool IsMoving => hasBegun && roundCount >= 0 && IsActive && !IsPaused && this is not CallTween;
    internal Scope? Owner { get; set; }
    internal bool IsInSequence { get; set; }
    /// <summary>Seconds of all rounds and the delay. Of an endless tween only the first round counts.</summary>
    internal double TotalLength => delay + Length * Math.Max(1, roundCount);
    bool IsOver => isDone || !IsActive;

    /// <summary>Delays the start.</summary>
    public Tween After(float seconds) { delay = seconds; return this; }
    public Tween With(Ease curve) { ease = curve; return this; }
    /// <summary>Updates it only in every second frame: for permanent, very slow motion.</summary>
    public Tween AtHalfFrameRate() { isHalfRate = true; return this; }
    public Tween InRealTime() { IsInRealTime = true; return this; }
    /// <summary>Sets the number of rounds.</summary>
    public Tween Times(int count) { roundCount = count; return this; }
    public Tween Forever() { roundCount = -1; return this; }
    /// <summary>Every second round runs backward.</summary>
    public Tween PingPong() { repeat = Repeat.PingPong; return this; }
    /// <summary>Each round continues from the end of the previous one, like a wheel that turns.</summary>
    public Tween Accumulating() { repeat = Repeat.Add; return this; }
    public Tween OnBegin(Action call) { onBegin += call; return this; }
    public Tween OnStep(Action call) { onStep += call; return this; }
    public Tween Then(Action call) { onEnd += call; return this; }

    /// <summary>Moves the tween to another scope: it ends when that one is cancelled.</summary>
    public Tween In(Scope scope)
    {
        Owner = scope;
        return this;
    }

    public void Pause() => IsPaused = true;
    public void Resume() => IsPaused = false;

    /// <summary>Ends the tween at its current value, without calling anything.</summary>
    public void Kill() => IsActive = false;

    /// <summary>Jumps to the end and makes all remaining calls. An endless tween ends with its current round.</summary>
    public void Complete()
    {
        if (!IsActive) return;
        if (roundCount < 0) roundCount = currentRound + 1;
        GoTo(TotalLength);
    }

    internal void Advance(float seconds)
    {
        if (IsPaused) return;
        pendingSeconds += seconds;
        if (isHalfRate && (isFrameSkipped = !isFrameSkipped)) return;
        GoTo(time + pendingSeconds);
        pendingSeconds = 0;
    }

    /// <summary>Sets the time since its start, including the delay. A sequence that runs backward can decrease it.</summary>
    internal void GoTo(double newTime)
    {
        if (Target is { IsAlive: false }) Kill();
        if (!IsActive || (isDone && newTime >= time)) return;
        time = newTime;
        isDone = false;
        if (newTime < delay && !hasBegun) return;
        if (!hasBegun)
        {
            hasBegun = true;
            Begin();
            onBegin?.Invoke();
        }

        // Comparisons are faster than Math.Min and Math.Max, which also handle NaN.
        var timeAfterDelay = newTime > delay ? newTime - delay : 0;
        var lastRound = roundCount < 0 ? int.MaxValue : roundCount - 1;
        // An endless tween with a length of 0 makes one round per step. Otherwise the loop below would not end.
        var roundPosition = Length > 0 ? timeAfterDelay / Length : roundCount < 0 ? currentRound + 1 : lastRound;
        var newRound = roundPosition < lastRound ? (int)roundPosition : lastRound;
        // Each method called here may cancel or complete this tween.
        while (currentRound < newRound && !IsOver) FinishRound();
        if (IsOver) return;
        currentRound = Math.Min(currentRound, newRound);

        var isAtEnd = roundCount >= 0 && timeAfterDelay >= Length * roundCount;
        if (Length > 0 || isAtEnd) ApplyProgress(isAtEnd ? 1 : (float)(roundPosition - currentRound));
        if (IsOver) return;
        isDone = isAtEnd;
        onStep?.Invoke();
        if (!isAtEnd || !IsActive) return;
        if (!IsInSequence) IsActive = false;
        End();
        onEnd?.Invoke();
    }

    /// <summary>Resets it to the time before its start, so that it can run again with the same start value.</summary>
    internal void Rewind()
    {
        time = 0;
        currentRound = 0;
        isDone = false;
        if (hasBegun) RestoreStart();
    }

    void FinishRound()
    {
        ApplyProgress(1);
        if (!IsOver) End();
        if (IsOver) return;
        currentRound++;
        if (repeat == Repeat.Restart) RestoreStart();
    }

    void ApplyProgress(float progress)
    {
        var isBackward = repeat == Repeat.PingPong && currentRound % 2 == 1;
        Progress = isBackward ? 1 - progress : progress;
        Apply(ease.At(Progress) + (repeat == Repeat.Add ? currentRound : 0), Progress);
    }

    /// <summary>Called after the delay, to read the start value.</summary>
    protected virtual void Begin() { }
    /// <summary>Changes the target. <paramref name="eased"/> is the progress after easing, which can be below 0 or above 1.</summary>
    protected abstract void Apply(float eased, float progress);
    /// <summary>Called at the end of each round.</summary>
    protected virtual void End() { }
    /// <summary>Restores the start value.</summary>
    protected virtual void RestoreStart() => ApplyProgress(0);
}
