using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Lightning that strikes a piece.</summary>
static class LightningEffect
{
    static readonly Template<Particles> flash = new("Lightning", static () => new Particles(
        new Emitter("icons/thunder")
        {
            Burst = 1, Lifetime = 0.45f, Size = 230, StartScale = 1.5f, Rotation = (-8, 8), FadeIn = 0.1f, FadeOut = 0.5f,
        },
        new Emitter("effects/glow") { Burst = 1, Lifetime = 0.4f, Size = 460, StartScale = 0.4f, FadeOut = 0.8f, Tints = ["#FFF6C8"] },
        new Emitter("effects/sparkle")
        {
            Burst = 12, Lifetime = (0.3f, 0.6f), Speed = (200, 620), Drag = 3, Size = (20, 46), EndScale = 0, Tints = ["#FFE866", "#FFFFFF"],
        }));

    /// <summary>Shows lightning that strikes a piece, and plays its sound.</summary>
    public static void SetTarget(TableView table, Solid target)
    {
        Sounds.I.Play("blaster", 0.8f);
        table.ShowEffect(flash, target.SpacePosition);
    }
}
