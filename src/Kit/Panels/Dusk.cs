using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Falls over all that lies below it and is not to be looked at now. That stays in sight and keeps its colours.</summary>
public sealed class Dusk() : Visual("dusk")
{
    static readonly Color above = "#86B9D6", below = "#4E9A84";

    protected override void Draw(Painter painter) => painter.DrawDusk(above, below);
}
