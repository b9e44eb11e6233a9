using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The part of the canvas that screens can use. The lower edge can be reserved for an ad banner.</summary>
public sealed class SafeArea : Box
{
    /// <summary>In seconds. After an ad banner has been removed, the controls above it wait, then move down.</summary>
    const float SinkDelay = 0.7f, SinkTime = 0.35f;

    Tween? sinkTween;

    public SafeArea() : base("safe area") => (Anchor, Pivot) = (Anchor.Fill, new(0.5f, 0));

    /// <summary>Height of the reserved strip; 0 for none.</summary>
    public static float BottomInset
    {
        get => CurrentInset.Bottom;
        set
        {
            CurrentInset.Bottom = value;
            CurrentInset.Changed?.Invoke();
        }
    }

    /// <summary>Called with the height of the reserved strip, at first and whenever it changes.</summary>
    public Action<float>? OnBottomChanged { get; init; }

    static Inset CurrentInset => Game.Current.Get(() => new Inset());

    protected override void OnCreate()
    {
        CurrentInset.Changed += UpdateHeight;
        ReserveHeight(BottomInset);
    }

    protected override void OnDestroy() => CurrentInset.Changed -= UpdateHeight;

    void UpdateHeight()
    {
        sinkTween?.Kill();
        if (BottomInset < -Height) sinkTween = Scope.Change(-Height, BottomInset, SinkTime, ReserveHeight).After(SinkDelay);
        else ReserveHeight(BottomInset);
    }

    void ReserveHeight(float reservedHeight)
    {
        Height = -reservedHeight;
        OnBottomChanged?.Invoke(reservedHeight);
    }

    sealed class Inset
    {
        public Action? Changed;
        public float Bottom;
    }
}
