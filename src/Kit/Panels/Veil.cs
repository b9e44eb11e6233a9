using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The dusk behind a popup: it covers what lies below and keeps fingers from it.</summary>
public class Veil : Control
{
    public Veil() : base("veil")
    {
        Anchor = Anchor.Fill;
        Children = [new Fill { Anchor = Anchor.Fill, Tint = Look.Dusk }];
    }
}
