using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The part of the canvas that screens have for themselves. While there is a banner, a strip along the foot belongs to that,
/// and what hangs on the lower edge of this area stands above it.</summary>
public sealed class SafeArea : Box
{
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

    static Inset Strip => Game.Current.Get(() => new Inset());

    protected override void OnCreate()
    {
        Strip.Changed += Fit;
        Fit();
    }

    protected override void OnDestroy() => Strip.Changed -= Fit;

    void Fit() => Height = -Bottom;

    sealed class Inset
    {
        public Action? Changed;
        public float Bottom;
    }
}
