using System.Numerics;

namespace Trillium.Engine;

/// <summary>A box that can be pressed, held and clicked.</summary>
public class Control : Box
{
    public Control(string name = "") : base(name) => CatchesPointer = true;

    /// <summary>If false, it still catches fingers but cannot be clicked.</summary>
    public virtual bool Interactable { get; set; } = true;

    /// <summary>Whether no control around this one can take over a finger that has pressed it.</summary>
    public bool KeepsTouch { get; init; }

    /// <summary>Whether a finger presses it. False while that finger is outside.</summary>
    public bool IsPressed { get; private set; }

    /// <summary>Whether a click calls any handler.</summary>
    public bool IsClickable => Interactable && Clicked is not null;

    public event Action<Touch>? Pressed;
    /// <summary>Raised when the touch ends, even outside the control, or another control takes it over. Comes before <see cref="Clicked"/>.</summary>
    public event Action<Touch>? Released;
    public event Action? Clicked;
    /// <summary>Raised when the mouse enters the control, or when the finger that pressed the control returns.</summary>
    public event Action? Entered;
    public event Action? Exited;

    /// <summary>Adds a handler to <see cref="Clicked"/>, for object initializers.</summary>
    public Action OnClick { init => Clicked += value; }

    /// <summary>Raises <see cref="Clicked"/> if the control is interactable.</summary>
    public void Click()
    {
        if (Interactable) Clicked?.Invoke();
    }

    protected virtual void OnPress(Touch touch) { }
    protected virtual void OnDrag(Touch touch) { }
    protected virtual void OnRelease(Touch touch) { }

    /// <summary>Called on each movement of a finger that has pressed a control inside this one. Return true to take over the finger.</summary>
    protected internal virtual bool ShouldCapture(Touch touch) => false;

    /// <summary>Handles the mouse wheel. Return false to pass it on to the parent control.</summary>
    protected internal virtual bool OnWheel(Vector2 delta) => false;

    internal void Press(Touch touch)
    {
        IsPressed = true;
        SafeCall.Try(Name, () => OnPress(touch));
        SafeCall.Try(Name, () => Pressed?.Invoke(touch));
    }

    internal void Drag(Touch touch, bool isOver)
    {
        if (isOver != IsPressed)
        {
            IsPressed = isOver;
            OnHoverChanged(isOver);
        }
        SafeCall.Try(Name, () => OnDrag(touch));
    }

    internal void Release(Touch touch, bool isClick)
    {
        IsPressed = false;
        SafeCall.Try(Name, () => OnRelease(touch));
        SafeCall.Try(Name, () => Released?.Invoke(touch));
        if (isClick && IsActive) SafeCall.Try(Name, Click);
    }

    internal void OnHoverChanged(bool isOver) => SafeCall.Try(Name, () => (isOver ? Entered : Exited)?.Invoke());
}
