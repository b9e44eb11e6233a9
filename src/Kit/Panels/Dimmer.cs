using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Falls over all that lies below it and is not to be looked at now. That stays in sight and keeps its colours.</summary>
public sealed class Dusk() : Visual("dusk")
{
    public DuskLight Tone { get; set; } = DuskLight.Leaf;

    protected override void Draw(Painter painter) => painter.DrawDusk(Tone.Above, Tone.Below);
}
