using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The part of the canvas that screens have for themselves. While there is a banner, a strip along the foot belongs to that,
/// and what hangs on the lower edge of this area stands above it.</summary>
public sealed class SafeArea : Box
{
    /// <summary>What grows in the strip goes first; then the things above it come down.</summary>
    const float WaitTime = 0.7f, SinkTime = 0.35f;

    Tween? sinking;

    public SafeArea() : base("safe area") => (Anchor, Pivot) = (Anchor.Fill, new(0.5f, 0));

    /// <summary>How high the strip is that screens leave free.</summary>
    public static float Bottom
    {
        get => Strip.Bottom;
        set
        {
            Strip.Bottom = value;
            Strip.Changed?.Invoke();
        }
    }

    /// <summary>Told how high the strip below it is, whenever that changes.</summary>
    public Action<float>? Fitted { get; init; }

    static Inset Strip => Game.Current.Get(() => new Inset());

    protected override void OnCreate()
    {
        Strip.Changed += Follow;
        Fit(Bottom);
    }

    protected override void OnDestroy() => Strip.Changed -= Follow;

    void Follow()
    {
        sinking?.Kill();
        if (Bottom < -Height) sinking = Scope.Change(-Height, Bottom, SinkTime, Fit).After(WaitTime);
        else Fit(Bottom);
    }

    void Fit(float strip)
    {
        Height = -strip;
        Fitted?.Invoke(strip);
    }

    sealed class Inset
    {
        public Action? Changed;
        public float Bottom;
    }
}
