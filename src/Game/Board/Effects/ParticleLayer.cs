using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The light, splinters and petals over a level. Each kind is described beside the feature that throws it.</summary>
public sealed class ParticleLayer() : Visual("Particles")
{
    public Particles Throw(Template<Particles> kind, Vector2 at, float delay = 0)
    {
        var thrown = Pool.I.Take(kind, this);
        thrown.Order = DrawOrder.Sparks;
        thrown.Position = at;
        thrown.Zoom = 1;
        thrown.Delay = delay;
        return thrown;
    }

    /// <summary>Keeps to the thing until that is gone or it is stopped.</summary>
    public Particles Throw(Template<Particles> kind, Visual on)
    {
        var thrown = Throw(kind, on.CanvasPosition);
        thrown.Follow(on);
        return thrown;
    }
}
