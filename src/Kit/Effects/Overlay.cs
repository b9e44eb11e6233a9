using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A canvas above screens and popups, for flying icons and short messages.</summary>
public sealed class Overlay : Canvas
{
    public const int LayerNumber = 700;

    public Overlay() => (Layer, AcceptsInput) = (LayerNumber, false);

    public static Overlay I => Game.Current.Get(() => Game.Current.Persistent.Add(new Overlay()));
}
