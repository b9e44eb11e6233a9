using System.Numerics;

namespace Trillium.Engine;

/// <summary>A box that fingers can press, hold and click. What lies on it may listen to its events and act beside it.</summary>
public class Control : Box
{
    public Control(string name = "") : base(name) => CatchesPointer = true;

    /// <summary>While false it still catches fingers but is not clicked.</summary>
    public virtual bool Interactable { get; set; } = true;

    /// <summary>A finger that went down on it is still down and over it.</summary>
    public bool IsPressed { get; private set; }

    /// <summary>Whether a click on it would do anything.</summary>
    public bool IsClickable => Interactable && Clicked is not null;

    public event Action<Touch>? Pressed;
    /// <summary>The finger that went down on it went up, wherever it is by then; comes before the click.</summary>
    public event Action<Touch>? Released;
    public event Action? Clicked;
    public event Action? Entered;
    public event Action? Left;

    /// <summary>For initialisers: the first listener of <see cref="Clicked"/>.</summary>
    public Action OnClick { init => Clicked += value; }

    /// <summary>Does what a click does, without a finger.</summary>
    public void Click()
    {
        if (Interactable) Clicked?.Invoke();
    }

    protected virtual void OnPress(Touch touch) { }
    protected virtual void OnDrag(Touch touch) { }
    protected virtual void OnRelease(Touch touch) { }

    /// <summary>Asked while a finger moves that something within holds: true takes it over, as a list does when it is pulled.</summary>
    protected internal virtual bool Claims(Touch touch) => false;

    /// <summary>The wheel turned above it; false hands it on to what lies around.</summary>
    protected internal virtual bool OnWheel(Vector2 turn) => false;

    internal void Press(Touch touch)
    {
        IsPressed = true;
        Guard.Try(Name, () => OnPress(touch));
        Guard.Try(Name, () => Pressed?.Invoke(touch));
    }

    internal void Drag(Touch touch, bool isOver)
    {
        if (isOver != IsPressed)
        {
            IsPressed = isOver;
            Hover(isOver);
        }
        Guard.Try(Name, () => OnDrag(touch));
    }

    internal void Release(Touch touch, bool clicks)
    {
        IsPressed = false;
        Guard.Try(Name, () => OnRelease(touch));
        Guard.Try(Name, () => Released?.Invoke(touch));
        if (clicks && IsActive) Guard.Try(Name, Click);
    }

    internal void Hover(bool isOver) => Guard.Try(Name, () => (isOver ? Entered : Left)?.Invoke());
}
