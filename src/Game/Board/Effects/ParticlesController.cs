using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The light, splinters and petals over a level. Each kind is described beside the feature that throws it.</summary>
public sealed class ParticlesController() : Visual("Particles")
{
    public Particles PlayParticle(Template<Particles> kind, Vector2 at, float delay = 0, int order = DrawOrder.Sparks)
    {
        var thrown = Pool.I.Take(kind, this);
        thrown.Order = order;
        thrown.Position = at;
        thrown.Zoom = 1;
        thrown.Delay = delay;
        return thrown;
    }

    /// <summary>Keeps to a thing that flies, and behind it.</summary>
    public void Trail(Template<Particles> kind, Visual on) => PlayParticle(kind, on.CanvasPosition, order: DrawOrder.Dust).Follow(on);
}
