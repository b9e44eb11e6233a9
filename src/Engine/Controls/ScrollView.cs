using System.Numerics;

namespace Trillium.Engine;

/// <summary>Scrolls a column or row that is longer than the view. It can be pulled past both ends and springs back.</summary>
public class ScrollView : Control
{
    const float MinDragDistance = 16;
    /// <summary>Canvas units for one notch of the mouse wheel.</summary>
    const float WheelStep = 170;
    /// <summary>The fraction of each speed or distance that remains after one second. Overscroll is the distance past an end.</summary>
    const float SpeedDecay = 0.1f, OverscrollSpeedDecay = 1e-9f, WheelDistanceDecay = 1e-7f, OverscrollDecay = 1e-6f;
    const float MinSpeed = 15;

    readonly Box viewport = new("viewport") { Anchor = Anchor.Fill, ClipsChildren = true };
    float offset, previousOffset;
    float speed;
    float remainingWheelDistance;
    Touch? activeTouch;
    Tween? glideTween;

    public ScrollView(string name = "") : base(name) => Add(viewport);

    /// <summary>Whether the view scrolls horizontally instead of vertically.</summary>
    public bool IsHorizontal { get; init; }

    /// <summary>Whether the view first shows the end of its content, and aligns short content there: for a chat.</summary>
    public bool StartsAtEnd { get; init; }

    /// <summary>The scrolled box. Other children of the view are drawn above this box and are not clipped.</summary>
    public required Box Content { get; init => viewport.Add(field = value); }

    /// <summary>Free space before the first and after the last item.</summary>
    public float SpaceBefore { get; set; }
    public float SpaceAfter { get; set; }

    /// <summary>Whether the player is prevented from scrolling.</summary>
    public bool IsLocked { get; set; }

    /// <summary>Whether a finger or the mouse is dragging the view.</summary>
    public bool IsDragged { get; private set; }

    /// <summary>From 1 at the top to 0 at the bottom, or from 0 at the left to 1 at the right. Outside this range while pulled past an end.</summary>
    public float ScrollPosition
    {
        get
        {
            var overscroll = GetOverscroll(offset);
            var position = HiddenLength > 0 ? offset / HiddenLength : overscroll / ViewLength + (overscroll > 0 ? 1 : 0);
            return IsHorizontal ? position : 1 - position;
        }
        set => JumpTo(OffsetAt(value));
    }

    /// <summary>The visible fraction of the content, from 0 to 1.</summary>
    public float VisibleFraction => ViewLength / (ViewLength + HiddenLength);

    protected float ViewLength => MathF.Max(1, GetScrollComponent(Area.Size));

    /// <summary>How far the content is scrolled from its start.</summary>
    protected float Offset => offset;

    /// <summary>The smallest and the largest offset, except while pulled past an end.</summary>
    protected float MinOffset => StartsAtEnd ? MathF.Min(0, Excess) : 0;
    protected float MaxOffset => MathF.Max(MinOffset, Excess);

    /// <summary>The length of the content with the space around it, minus the length of the view.</summary>
    float Excess => SpaceBefore + GetScrollComponent(Content.Area.Size * Content.Scale) + SpaceAfter - ViewLength;

    float HiddenLength => MathF.Max(0, Excess);

    /// <summary>Scrolls an item to the middle, as far as possible. If the content is new, call <see cref="LayoutBox.ArrangeAll"/> first: until then,
    /// its items have no position.</summary>
    public void Center(Box item, float seconds = 0)
    {
        float GetTarget() => GetOffsetToCenter(GetScrollComponent((Content.ToLocal(item.CanvasArea.Center) - Content.Area.Position) * Content.Scale));
        if (seconds > 0) GlideTo(GetTarget, seconds);
        else JumpTo(GetTarget());
    }

    protected override void OnStart() => SetOffset(StartsAtEnd ? MaxOffset : offset);

    protected override void OnFrame()
    {
        var seconds = Game.Clock.RealDelta;
        if (seconds <= 0) return;
        foreach (var touch in Game.Pointers.Touches)
            if (touch.Phase == FingerPhase.Began && Area.Contains(ToLocal(touch.Position))) Stop();

        if (activeTouch is not null) speed = float.Lerp(speed, (offset - previousOffset) / seconds, 0.4f);
        else if (glideTween is not { IsActive: true }) ApplyInertia(seconds);
        previousOffset = offset;
        SetOffset(offset);
    }

    protected internal override bool ShouldCapture(Touch touch) => !IsLocked && touch.Control is not ScrollView { IsDragged: true } && IsDrag(touch);

    protected override void OnPress(Touch touch)
    {
        if (IsLocked) return;
        Stop();
        activeTouch = touch;
        IsDragged = IsDrag(touch);
    }

    protected override void OnDrag(Touch touch)
    {
        if (touch != activeTouch) return;
        if (IsDragged) ScrollBy(-GetScrollComponent(touch.Delta));
        else IsDragged = IsDrag(touch);
    }

    protected override void OnRelease(Touch touch)
    {
        if (touch != activeTouch) return;
        activeTouch = null;
        IsDragged = false;
    }

    protected internal override bool OnWheel(Vector2 delta)
    {
        var notches = IsHorizontal && delta.X != 0 ? delta.X : delta.Y;
        if (IsLocked || notches == 0) return false;
        glideTween?.Kill();
        speed = 0;
        remainingWheelDistance -= notches * WheelStep;
        return true;
    }

    /// <summary>Moves the content after a flick or a turn of the mouse wheel, and back from beyond an end.</summary>
    void ApplyInertia(float seconds)
    {
        var step = remainingWheelDistance * (1 - MathF.Pow(WheelDistanceDecay, seconds));
        remainingWheelDistance = MathF.Abs(remainingWheelDistance) < 1 ? 0 : remainingWheelDistance - step;
        ScrollBy(step);

        if (speed != 0 || step != 0) Game.KeepFullFrameRate();
        offset += speed * seconds;
        var overscroll = GetOverscroll(offset);
        speed *= MathF.Pow(overscroll == 0 ? SpeedDecay : OverscrollSpeedDecay, seconds);
        if (MathF.Abs(speed) < MinSpeed) speed = 0;
        if (remainingWheelDistance == 0) offset -= MathF.Abs(overscroll) < 0.5f ? overscroll : overscroll * (1 - MathF.Pow(OverscrollDecay, seconds));
    }

    /// <summary>Scrolls by a distance, with growing resistance past an end.</summary>
    void ScrollBy(float distance)
    {
        var overscroll = GetOverscroll(offset + distance);
        offset += distance * (overscroll * distance > 0 ? 0.5f * MathF.Max(0, 1 - 2 * MathF.Abs(overscroll) / ViewLength) : 1);
    }

    float GetOverscroll(float scrollOffset) => scrollOffset - Math.Clamp(scrollOffset, MinOffset, MaxOffset);

    float OffsetAt(float scrollPosition) => float.Lerp(MinOffset, MaxOffset, IsHorizontal ? scrollPosition : 1 - scrollPosition);

    /// <summary>Returns the offset that shows a point of the content in the middle, as far as the ends allow.</summary>
    protected float GetOffsetToCenter(float point) => Math.Clamp(SpaceBefore + point - ViewLength / 2, MinOffset, MaxOffset);

    void Stop()
    {
        glideTween?.Kill();
        speed = remainingWheelDistance = 0;
    }

    protected void JumpTo(float newOffset)
    {
        Stop();
        SetOffset(newOffset);
    }

    /// <summary>Scrolls smoothly to an offset, which can change meanwhile because the content may grow.</summary>
    protected Tween GlideTo(Func<float> getTarget, float seconds)
    {
        Stop();
        var previousProgress = 0f;
        return glideTween = Scope.Change(0, 1, seconds, progress =>
        {
            SetOffset(previousProgress < 1 ? float.Lerp(offset, getTarget(), (progress - previousProgress) / (1 - previousProgress)) : getTarget());
            previousProgress = progress;
        });
    }

    /// <summary>Scrolls by this distance at once, so that the visible items stay in place when the length of the content before them
    /// changes.</summary>
    protected void ShiftBy(float distance)
    {
        previousOffset += distance;
        SetOffset(offset + distance);
    }

    void SetOffset(float newOffset)
    {
        offset = newOffset;
        (Content.Anchor, Content.Pivot) = IsHorizontal ? (Anchor.Left, new Vector2(0, 0.5f)) : (Anchor.Top, new Vector2(0.5f, 0));
        Content.Position = IsHorizontal ? new(SpaceBefore - offset, Content.Y) : new(Content.X, SpaceBefore - offset);
    }

    /// <summary>Whether a finger has moved far enough in the scroll direction to scroll.</summary>
    bool IsDrag(Touch touch)
    {
        var distance = Vector2.Abs(touch.Position - touch.Start);
        return GetScrollComponent(distance) > MathF.Max(MinDragDistance, IsHorizontal ? distance.Y : distance.X);
    }

    float GetScrollComponent(Vector2 vector) => IsHorizontal ? vector.X : vector.Y;
}
