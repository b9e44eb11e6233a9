using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The light, splinters and petals over a level. Each kind is described beside the feature that throws it.</summary>
public sealed class ParticlesController() : Visual("Particles")
{
    public Particles PlayParticle(Template<Particles> kind, Vector2 at, float delay = 0)
    {
        var thrown = Pool.I.Take(kind, this);
        thrown.Order = DrawOrder.Sparks;
        thrown.Name = kind.Name;
        thrown.Position = at;
        thrown.Zoom = 1;
        thrown.Delay = delay;
        return thrown;
    }

    /// <summary>Keeps to the thing until that is gone or it is stopped.</summary>
    public Particles PlayParticle(Template<Particles> kind, Visual on)
    {
        var thrown = PlayParticle(kind, on.CanvasPosition);
        thrown.Follow(on);
        return thrown;
    }

    /// <summary>Stops one kind on one thing; what is in the air flies on.</summary>
    public void StopParticle(Template<Particles> kind, Visual on)
    {
        foreach (var child in Children)
            if (child is Particles thrown && thrown.Name == kind.Name && thrown.Followed == on) thrown.Stop();
    }
}
