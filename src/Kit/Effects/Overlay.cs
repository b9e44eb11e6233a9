using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A canvas above screens and popups, for flying icons and short messages.</summary>
public sealed class Overlay : Canvas
{
    public Overlay() => (Layer, AcceptsInput) = (Layers.FlyingRewards, false);

    public static Overlay I => Game.Current.Get(() => Game.Current.Persistent.Add(new Overlay()));
}
