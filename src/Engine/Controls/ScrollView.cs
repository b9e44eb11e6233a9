using System.Numerics;

namespace Trillium.Engine;

/// <summary>A window onto a longer column, or row, that is pulled by a finger or turned by the wheel. It gives way past both ends and
/// swings back. What lies in it gets its clicks; only a finger that moves some way pulls the whole.</summary>
public class ScrollView : Control
{
    const float DragStart = 16;
    /// <summary>Units for one notch of the wheel.</summary>
    const float WheelStep = 170;
    /// <summary>What is left after a second: of the speed within the ends and past them, of the wheel's way, of the way past an end.</summary>
    const float KeptSpeed = 0.1f, KeptSpeedPast = 1e-9f, KeptWheel = 1e-7f, KeptPull = 1e-6f;
    const float LeastSpeed = 15;

    readonly Box viewport = new("viewport") { Anchor = Anchor.Fill, Clips = true };
    float offset, formerOffset;
    float speed;
    float wheel;
    Touch? finger;
    Tween? glide;

    public ScrollView(string name = "") : base(name) => Add(viewport);

    /// <summary>Whether it runs from left to right instead of downward.</summary>
    public bool Sideways { get; init; }

    /// <summary>Whether it begins at its end, and a content shorter than itself lies there: for a chat.</summary>
    public bool StartsAtEnd { get; init; }

    /// <summary>What is seen through it: a <see cref="Row"/>, a <see cref="Grid"/> or any box with a size of its own.
    /// Other children lie above it and may reach over the edges.</summary>
    public required Box Content { get; init => viewport.Add(field = value); }

    /// <summary>Free room before the first thing and after the last.</summary>
    public float Before { get; set; }
    public float After { get; set; }

    /// <summary>Whether it stays where it is, whatever fingers and wheel do.</summary>
    public bool IsLocked { get; set; }

    /// <summary>A finger moves it.</summary>
    public bool IsPulled { get; private set; }

    /// <summary>What it shows: 1 is the top and 0 the bottom, or 0 the left end and 1 the right. Beyond these it is pulled past an end.</summary>
    public float ScrollPosition
    {
        get
        {
            var past = Past(offset);
            var passed = Hidden > 0 ? offset / Hidden : past / Length + (past > 0 ? 1 : 0);
            return Sideways ? passed : 1 - passed;
        }
        set => JumpTo(OffsetAt(value));
    }

    /// <summary>How much of its content is seen at a time, from 0 to 1.</summary>
    public float SeenShare => Length / (Length + Hidden);

    protected float Length => MathF.Max(1, Along(Area.Size));

    /// <summary>How far the content is moved on.</summary>
    protected float Offset => offset;

    /// <summary>The offsets at its two ends.</summary>
    protected float FirstOffset => StartsAtEnd ? MathF.Min(0, Excess) : 0;
    protected float LastOffset => MathF.Max(FirstOffset, Excess);

    /// <summary>How much longer its content is than itself; below nothing where it is shorter.</summary>
    float Excess => Before + Along(Content.Area.Size * Content.Scale) + After - Length;

    float Hidden => MathF.Max(0, Excess);

    /// <summary>Brings a thing within to the middle, as far as the ends allow it.
    /// Right after a change call <see cref="LayoutBox.Settle"/> first.</summary>
    public void Center(Box item, float seconds = 0)
    {
        float Goal() => OffsetWithMiddle(Along((Content.ToLocal(item.CanvasArea.Center) - Content.Area.Position) * Content.Scale));
        if (seconds > 0) GlideTo(Goal, seconds);
        else JumpTo(Goal());
    }

    protected override void OnStart() => GoTo(StartsAtEnd ? LastOffset : offset);

    protected override void OnFrame()
    {
        var seconds = Game.Clock.RealDelta;
        if (seconds <= 0) return;
        foreach (var touch in Game.Pointers.Touches)
            if (touch.Phase == FingerPhase.Began && Area.Contains(ToLocal(touch.Position))) Stop();

        if (finger is not null) speed = float.Lerp(speed, (offset - formerOffset) / seconds, 0.4f);
        else if (glide is not { IsActive: true }) Drift(seconds);
        formerOffset = offset;
        GoTo(offset);
    }

    protected internal override bool Claims(Touch touch) =>
        !IsLocked && touch.Holder is not ScrollView { IsPulled: true } && HasLeft(touch);

    protected override void OnPress(Touch touch)
    {
        if (IsLocked) return;
        Stop();
        finger = touch;
        IsPulled = HasLeft(touch);
    }

    protected override void OnDrag(Touch touch)
    {
        if (touch != finger) return;
        if (IsPulled) Pull(-Along(touch.Step));
        else IsPulled = HasLeft(touch);
    }

    protected override void OnRelease(Touch touch)
    {
        if (touch != finger) return;
        finger = null;
        IsPulled = false;
    }

    protected internal override bool OnWheel(Vector2 turn)
    {
        var way = Sideways && turn.X != 0 ? turn.X : turn.Y;
        if (IsLocked || way == 0) return false;
        glide?.Kill();
        speed = 0;
        wheel -= way * WheelStep;
        return true;
    }

    /// <summary>Lets it run on by itself: after the wheel, after a throw, and back from past its ends.</summary>
    void Drift(float seconds)
    {
        var turned = wheel * (1 - MathF.Pow(KeptWheel, seconds));
        wheel = MathF.Abs(wheel) < 1 ? 0 : wheel - turned;
        Pull(turned);

        if (speed != 0 || turned != 0) Game.MovesFast();
        offset += speed * seconds;
        var past = Past(offset);
        speed *= MathF.Pow(past == 0 ? KeptSpeed : KeptSpeedPast, seconds);
        if (MathF.Abs(speed) < LeastSpeed) speed = 0;
        if (wheel == 0) offset -= MathF.Abs(past) < 0.5f ? past : past * (1 - MathF.Pow(KeptPull, seconds));
    }

    /// <summary>Moves it on; the further past an end, the harder it goes.</summary>
    void Pull(float way)
    {
        var past = Past(offset + way);
        offset += way * (past * way > 0 ? 0.5f * MathF.Max(0, 1 - 2 * MathF.Abs(past) / Length) : 1);
    }

    float Past(float at) => at - Math.Clamp(at, FirstOffset, LastOffset);

    float OffsetAt(float position) => float.Lerp(FirstOffset, LastOffset, Sideways ? position : 1 - position);

    /// <summary>Where a point of the content stands in the middle, as far as the ends allow it.</summary>
    protected float OffsetWithMiddle(float point) => Math.Clamp(Before + point - Length / 2, FirstOffset, LastOffset);

    void Stop()
    {
        glide?.Kill();
        speed = wheel = 0;
    }

    protected void JumpTo(float to)
    {
        Stop();
        GoTo(to);
    }

    /// <summary>The goal is asked for in each step, for the content may grow on the way.</summary>
    protected Tween GlideTo(Func<float> goal, float seconds)
    {
        Stop();
        var done = 0f;
        return glide = Scope.Change(0, 1, seconds, share =>
        {
            GoTo(done < 1 ? float.Lerp(offset, goal(), (share - done) / (1 - done)) : goal());
            done = share;
        });
    }

    /// <summary>Moves it along with a content that grew or shrank above what is seen, so that what is seen stays in its place.</summary>
    protected void Follow(float way)
    {
        formerOffset += way;
        GoTo(offset + way);
    }

    void GoTo(float to)
    {
        offset = to;
        (Content.Anchor, Content.Pivot) = Sideways ? (Anchor.Left, new Vector2(0, 0.5f)) : (Anchor.Top, new Vector2(0.5f, 0));
        Content.Position = Sideways ? new(Before - offset, Content.Y) : new(Content.X, Before - offset);
    }

    /// <summary>Whether a finger went far enough along the list, and more along it than aside.</summary>
    bool HasLeft(Touch touch)
    {
        var way = Vector2.Abs(touch.Position - touch.Start);
        return Along(way) > MathF.Max(DragStart, Sideways ? way.Y : way.X);
    }

    float Along(Vector2 vector) => Sideways ? vector.X : vector.Y;
}
