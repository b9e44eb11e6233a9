using System.Numerics;

namespace Trillium.Engine;

/// <summary>Brings fingers to the controls below them and remembers who holds which.</summary>
public sealed class Pointers
{
    /// <summary>What moves below a mouse that rests is noticed after so many frames.</summary>
    const int RestingFrames = 6;

    readonly CanvasRenderer renderer;
    readonly List<Touch> touches = [];
    Vector2 hoveredAt;
    int sinceHovered;

    internal Pointers(CanvasRenderer renderer) => this.renderer = renderer;

    /// <summary>What the mouse is over while its button is up.</summary>
    public Control? Hovered { get; private set; }

    /// <summary>The fingers that are down, or went up in this frame.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    /// <summary>Whether a finger went down in this frame, wherever it was: what closes bubbles and tool tips.</summary>
    public bool WasPressed { get; private set; }

    internal void Step(FrameInput signals)
    {
        touches.RemoveAll(touch => touch.Phase is FingerPhase.Ended or FingerPhase.Cancelled);
        WasPressed = false;
        foreach (var touch in touches)
        {
            touch.Phase = FingerPhase.Held;
            touch.Step = default;
        }
        if (signals.Fingers.Count == 0) Hover(null);
        for (var i = 0; i < signals.Fingers.Count; i++) Take(signals.Fingers[i]);
        if (signals.Wheel != default && signals.Fingers.Count > 0) Turn(signals.Fingers[0].Position, signals.Wheel);
    }

    /// <summary>Takes all fingers away without a click.</summary>
    internal void LetGo()
    {
        foreach (var touch in touches)
        {
            if (touch.Phase is FingerPhase.Ended or FingerPhase.Cancelled) continue;
            touch.Phase = FingerPhase.Cancelled;
            Release(touch);
        }
    }

    /// <summary>The uppermost thing at a point that catches pointers.</summary>
    public Visual? At(Vector2 point)
    {
        for (var i = renderer.Layers.Count - 1; i >= 0; i--)
            if (renderer.Layers[i].IsListening && At(renderer.Layers[i], point, isLayer: true) is { } hit) return hit;
        return null;
    }

    static Visual? At(Node node, Vector2 point, bool isLayer = false)
    {
        if (!node.IsActive) return null;
        if (node is Canvas canvas && !isLayer && (canvas.Layer is not null || !canvas.Visible || !canvas.TakesInput)) return null;
        if (node is Box { Clips: true } window && !IsOver(window, point)) return null;
        for (var i = node.ChildList.Count - 1; i >= 0; i--)
            if (At(node.ChildList[i], point) is { } hit) return hit;
        return node is Visual { CatchesPointer: true } visual && IsOver(visual, point) ? visual : null;
    }

    void Take(Finger finger)
    {
        if (finger.Phase == FingerPhase.Hovering)
        {
            if (finger.Position == hoveredAt && ++sinceHovered < RestingFrames) return;
            (hoveredAt, sinceHovered) = (finger.Position, 0);
            Hover(ControlAt(finger.Position));
            return;
        }
        var touch = Held(finger.Id);
        if (finger.Phase == FingerPhase.Began && touch is null)
        {
            Press(new Touch(finger.Id, finger.Position));
            return;
        }
        if (touch is null) return;
        touch.Step = finger.Position - touch.Position;
        touch.Position = finger.Position;
        touch.Phase = finger.Phase;
        if (finger.Phase == FingerPhase.Held) Drag(touch);
        else Release(touch);
    }

    Touch? Held(int id)
    {
        foreach (var touch in touches)
            if (touch.Id == id && touch.Phase == FingerPhase.Held) return touch;
        return null;
    }

    void Press(Touch touch)
    {
        touches.Add(touch);
        WasPressed = true;
        var hit = At(touch.Position);
        touch.IsCaught = hit is not null;
        touch.Holder = hit as Control ?? hit?.Above<Control>();
        touch.Holder?.Press(touch);
    }

    static void Drag(Touch touch)
    {
        if (touch.Holder is not { IsActive: true } holder || touch.Step == default) return;
        for (var above = holder.Above<Control>(); above is not null; above = above.Above<Control>())
        {
            if (!above.Claims(touch)) continue;
            holder.Release(touch, clicks: false);
            touch.Holder = above;
            above.Press(touch);
            return;
        }
        holder.Drag(touch, IsOver(holder, touch.Position));
    }

    void Release(Touch touch)
    {
        // It must still lie open under the finger: a shield that came up meanwhile keeps the click away.
        if (touch.Holder is { IsAlive: true } holder)
            holder.Release(touch, touch.Phase == FingerPhase.Ended && holder.IsPressed && ControlAt(touch.Position) == holder);
    }

    void Hover(Control? control)
    {
        if (control == Hovered) return;
        Hovered?.Hover(false);
        Hovered = control;
        Hovered?.Hover(true);
    }

    void Turn(Vector2 point, Vector2 wheel)
    {
        for (var control = ControlAt(point); control is not null; control = control.Above<Control>())
            if (control.OnWheel(wheel)) return;
    }

    Control? ControlAt(Vector2 point)
    {
        var hit = At(point);
        return hit as Control ?? hit?.Above<Control>();
    }

    static bool IsOver(Visual visual, Vector2 point) => visual.Area.Contains(visual.ToLocal(point));
}
