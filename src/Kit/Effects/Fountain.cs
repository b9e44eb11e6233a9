using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Particles for an opening chest or gift: pictures burst upward and rain down around it.</summary>
public static class Fountain
{
    public static Particles Create(params string[] pictures) => new(
        new Emitter("effects/glow") { Burst = 1, Lifetime = 0.6f, Size = 900, StartScale = 0.3f, FadeOut = 0.8f, Tints = ["#FFF0B8"] },
        new Emitter(pictures)
        {
            Burst = 26, Lifetime = (1.1f, 1.7f), Offset = (0, 70), Angle = (-128, -52), Speed = (900, 1900), Acceleration = new(0, 2700),
            Size = (56, 112), Rotation = (-40, 40), Spin = (-260, 260), FadeOut = 0.15f,
        },
        new Emitter("effects/sparkle", "effects/glint")
        {
            Burst = 22, Lifetime = (0.5f, 1.1f), Offset = (20, 90), Angle = (-150, -30), Speed = (400, 1500), Drag = 2,
            Size = (28, 70), EndScale = 0,
        });
}
