using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows a ring of light wherever the player touches the screen, except on tiles outside the dock.</summary>
sealed class UITouchScreen : Canvas
{
    static readonly Template<Particles> ring = new("Touch", () => new Particles(
        new Emitter("effects/ring") { Burst = 1, Lifetime = 0.35f, Size = 130, StartScale = 0.25f, FadeOut = 0.9f, Tints = ["#FFFDF6B0"] },
        new Emitter("effects/sparkle")
        {
            Burst = 4, Lifetime = (0.25f, 0.45f), Offset = (15, 30), Speed = (60, 160), Size = (14, 26), EndScale = 0,
        }));

    readonly ParticlesController particles = new();

    public UITouchScreen() : base("Touches")
    {
        Layer = Layers.FlyingRewards - 1;
        Children = [particles];
    }

    protected override void OnFrame()
    {
        for (var i = 0; i < Game.Pointers.Touches.Count; i++)
            if (Game.Pointers.Touches[i] is { Phase: FingerPhase.Began } touch && !HitsTile(touch)) particles.PlayParticle(ring, touch.Position);
    }

    static bool HitsTile(Touch touch) => !touch.IsHandled && GameController.I.Level?.Taps.GetTileAt(touch.Position) is not null;
}
