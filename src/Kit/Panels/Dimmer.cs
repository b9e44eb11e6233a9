using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Darkens everything drawn before it, to highlight what is drawn after it.</summary>
public sealed class Dimmer() : Visual("dusk")
{
    public DimmerTint Colors { get; set; } = DimmerTint.Leaf;

    protected override void Draw(Painter painter) => painter.DimCanvas(Colors.Top, Colors.Bottom);
}
