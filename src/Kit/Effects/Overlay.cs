using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows flying icons and short messages above all screens and popups. Outlives them and takes no input.</summary>
public sealed class Overlay : Canvas
{
    public const int LayerNumber = 700;

    public Overlay() => (Layer, AcceptsInput) = (LayerNumber, false);

    public static Overlay I => Game.Current.Get(() => Game.Current.Persistent.Add(new Overlay()));
}
