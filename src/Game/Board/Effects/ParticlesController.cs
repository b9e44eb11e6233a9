using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Plays particle effects at points on the canvas.</summary>
public sealed class ParticlesController() : Visual("Particles")
{
    public Particles PlayParticle(Template<Particles> kind, Vector2 position, float delay = 0, int order = DrawOrder.Sparks)
    {
        var particles = Pool.I.Take(kind, this);
        particles.Order = order;
        particles.Position = position;
        particles.Zoom = 1;
        particles.Delay = delay;
        return particles;
    }

    /// <summary>Plays an effect that follows a flying object and is drawn behind it.</summary>
    public void AddTrail(Template<Particles> kind, Visual target) => PlayParticle(kind, target.CanvasPosition, order: DrawOrder.Dust).Follow(target);
}
