using System.Numerics;

namespace Trillium.Engine;

/// <summary>Finds the controls below the fingers, and remembers which control has captured which finger.</summary>
public sealed class Pointers
{
    /// <summary>While the mouse rests, a control may move below it. This is checked only once in this many frames.</summary>
    const int FramesPerHoverCheck = 6;
    /// <summary>Maximum time between the clicks of a double click, in seconds.</summary>
    public const float MaxDoubleClickTime = 0.6f;
    /// <summary>Maximum distance between them, in canvas units.</summary>
    const float MaxDoubleClickDistance = 40;
    /// <summary>Minimum time that players need to react to what a press has changed, in seconds.</summary>
    const float MinReactionTime = 0.3f;
    /// <summary>Page Up and Page Down scroll as far as this many notches of the mouse wheel.</summary>
    const int NotchesPerPage = 5;

    readonly CanvasRenderer renderer;
    readonly List<Touch> touches = [];
    Vector2 hoverPosition;
    int framesSinceHoverCheck;
    Click? lastClick;
    /// <summary>The last press that was not a repeated one, with the seconds since then.</summary>
    (Vector2 Position, float Age) lastPress = (default, MinReactionTime);

    internal Pointers(CanvasRenderer renderer) => this.renderer = renderer;

    /// <summary>The control below the mouse. Not updated while the button is held.</summary>
    public Control? Hovered { get; private set; }

    /// <summary>The fingers that are down or went up in this frame.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    /// <summary>Whether a finger went down in this frame, anywhere.</summary>
    public bool WasPressed { get; private set; }

    /// <param name="seconds">Real time since the last frame. After a long frame, less than has passed: a second click may have waited for its end.</param>
    internal void Step(FrameInput input, float seconds)
    {
        if (lastClick is not null && (lastClick.Age += seconds) > MaxDoubleClickTime) lastClick = null;
        lastPress.Age += seconds;
        touches.RemoveAll(touch => touch.Phase is FingerPhase.Ended or FingerPhase.Cancelled);
        WasPressed = false;
        foreach (var touch in touches)
        {
            touch.Phase = FingerPhase.Held;
            touch.Delta = default;
        }
        if (input.Fingers.Count == 0) SetHovered(null);
        for (var i = 0; i < input.Fingers.Count; i++) HandleFinger(input.Fingers[i]);
        if (input.Wheel != default && input.Fingers.Count > 0) Scroll(input.Fingers[0].Position, input.Wheel);
    }

    /// <summary>Lets arrow keys, Page Up and Page Down scroll what the mouse wheel would, unless the focused control has handled them.</summary>
    internal void ScrollWithKeys(FrameInput input)
    {
        foreach (var key in input.Keys)
        {
            var notches = key switch { Key.Up => 1, Key.Down => -1, Key.PageUp => NotchesPerPage, Key.PageDown => -NotchesPerPage, _ => 0 };
            if (notches != 0) Scroll(hoverPosition, new(0, notches));
        }
    }

    /// <summary>Recognizes a double click that began in another game.</summary>
    internal void ContinueFrom(Pointers other) => lastClick = other.lastClick;

    /// <summary>Cancels all touches, without a click.</summary>
    internal void CancelTouches()
    {
        foreach (var touch in touches)
        {
            if (touch.Phase is FingerPhase.Ended or FingerPhase.Cancelled) continue;
            touch.Phase = FingerPhase.Cancelled;
            Release(touch);
        }
    }

    /// <summary>Returns the topmost visual at this point that catches pointers. Ignores <see cref="Visual.Order"/>.</summary>
    public Visual? HitTest(Vector2 canvasPoint)
    {
        for (var i = renderer.Layers.Count - 1; i >= 0; i--)
            if (renderer.Layers[i].IsInteractive && HitTest(renderer.Layers[i], canvasPoint, isRoot: true) is { } hit) return hit;
        return null;
    }

    static Visual? HitTest(Node node, Vector2 canvasPoint, bool isRoot = false)
    {
        if (!node.IsActive) return null;
        if (node is Canvas canvas && !isRoot && (canvas.Layer is not null || !canvas.Visible || !canvas.AcceptsInput)) return null;
        if (node is Box { ClipsChildren: true } clippingBox && !IsOver(clippingBox, canvasPoint)) return null;
        for (var i = node.ChildList.Count - 1; i >= 0; i--)
            if (HitTest(node.ChildList[i], canvasPoint) is { } hit) return hit;
        // A whole layer also catches what is beside the canvas, in a window that shows more than the canvas.
        return node is Visual { CatchesPointer: true } visual && (isRoot || IsOver(visual, canvasPoint)) ? visual : null;
    }

    void HandleFinger(Finger finger)
    {
        if (finger.Phase == FingerPhase.Hovering)
        {
            if (finger.Position == hoverPosition && ++framesSinceHoverCheck < FramesPerHoverCheck) return;
            (hoverPosition, framesSinceHoverCheck) = (finger.Position, 0);
            SetHovered(FindControl(finger.Position));
            return;
        }
        var touch = FindTouch(finger.Id);
        if (finger.Phase == FingerPhase.Began && touch is null)
        {
            Press(new Touch(finger.Id, finger.Position));
            return;
        }
        if (touch is null) return;
        touch.Delta = finger.Position - touch.Position;
        touch.Position = finger.Position;
        touch.Phase = finger.Phase;
        if (finger.Phase == FingerPhase.Held) Drag(touch);
        else Release(touch);
    }

    Touch? FindTouch(int id)
    {
        foreach (var touch in touches)
            if (touch.Id == id && touch.Phase == FingerPhase.Held) return touch;
        return null;
    }

    void Press(Touch touch)
    {
        touches.Add(touch);
        WasPressed = true;
        touch.IsRepeated = lastPress.Age < MinReactionTime && Vector2.Distance(touch.Position, lastPress.Position) < MaxDoubleClickDistance;
        if (!touch.IsRepeated) lastPress = (touch.Position, 0);
        var hit = HitTest(touch.Position);
        touch.Control = hit as Control ?? hit?.FindParent<Control>();
        touch.IsIgnored = HitsReplacement(touch);
        touch.IsHandled = hit is not null || touch.IsIgnored;
        if (!touch.IsIgnored) touch.Control?.Press(touch);
    }

    /// <summary>Returns whether the press belongs to a double click whose first click has replaced what was there, for example by closing a popup.
    /// The player does not mean what is there now, unless it is the same button again, such as that of the next row in a list.</summary>
    bool HitsReplacement(Touch touch) => lastClick is { } click
        && Vector2.Distance(touch.Position, click.Position) < MaxDoubleClickDistance
        && touch.Control != click.Control && FindControl(click.Position) != click.Control
        && (touch.Control is null || GetIdentity(touch.Control) != click.Identity);

    /// <summary>Returns what controls have in common that players take for the same button.</summary>
    static (Canvas?, string, string?) GetIdentity(Control control) => (control.FindParent<Canvas>(), control.Name, control.Find<Label>()?.Text);

    static void Drag(Touch touch)
    {
        if (touch.Control is not { IsActive: true } control || touch.Delta == default) return;
        var first = touch.IsIgnored ? control : control.KeepsTouch ? null : control.FindParent<Control>();
        for (var ancestor = first; ancestor is not null; ancestor = ancestor.FindParent<Control>())
        {
            if (!ancestor.ShouldCapture(touch)) continue;
            if (!touch.IsIgnored) control.Release(touch, isClick: false);
            touch.IsIgnored = false;
            touch.Control = ancestor;
            ancestor.Press(touch);
            return;
        }
        if (!touch.IsIgnored) control.Drag(touch, IsOver(control, touch.Position));
    }

    void Release(Touch touch)
    {
        if (touch.IsIgnored || touch.Control is not { IsAlive: true } control) return;
        // Releasing a finger is no click if something, such as a popup, has covered the control meanwhile.
        var isClick = touch.Phase == FingerPhase.Ended && control.IsPressed && FindControl(touch.Position) == control;
        if (isClick && control.IsClickable) lastClick = new(control, touch.Position);
        control.Release(touch, isClick);
    }

    void SetHovered(Control? control)
    {
        if (control == Hovered) return;
        Hovered?.OnHoverChanged(false);
        Hovered = control;
        Hovered?.OnHoverChanged(true);
    }

    /// <summary>Scrolls what is at this point, or else the only list on the same canvas.</summary>
    void Scroll(Vector2 point, Vector2 wheel)
    {
        var hit = HitTest(point);
        for (var control = hit as Control ?? hit?.FindParent<Control>(); control is not null; control = control.FindParent<Control>())
            if (control.OnWheel(wheel)) return;
        var canvas = hit as Canvas ?? hit?.FindParent<Canvas>();
        var lists = canvas?.FindAll<ScrollView>().Where(list => list is { IsActive: true, IsHorizontal: false, VisibleFraction: < 1 }).ToArray();
        if (lists is [var onlyList]) onlyList.OnWheel(wheel);
    }

    Control? FindControl(Vector2 point)
    {
        var hit = HitTest(point);
        return hit as Control ?? hit?.FindParent<Control>();
    }

    static bool IsOver(Visual visual, Vector2 point) => visual.Area.Contains(visual.ToLocal(point));

    sealed record Click(Control Control, Vector2 Position)
    {
        public (Canvas?, string, string?) Identity { get; } = GetIdentity(Control);
        /// <summary>Seconds since the click.</summary>
        public float Age { get; set; }
    }
}
