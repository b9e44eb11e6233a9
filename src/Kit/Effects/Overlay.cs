using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Lies over all screens and popups and outlives them: what flies from one to the other, and short hints. Fingers go through it.</summary>
public sealed class Overlay : Canvas
{
    public const int LayerNumber = 700;

    public Overlay() => (Layer, TakesInput) = (LayerNumber, false);

    public static Overlay I => Game.Current.Get(() => Game.Current.Lasting.Add(new Overlay()));
}
