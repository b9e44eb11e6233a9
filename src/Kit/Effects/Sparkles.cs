using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Sparkles above screens and popups, where something arrives or appears.</summary>
public static class Sparkles
{
    static readonly Template<Particles> few = new("few sparkles", static () => new Particles(
        new Emitter("effects/sparkle")
        {
            Burst = 4, Lifetime = (0.25f, 0.5f), Offset = (20, 40), Speed = (60, 260), Drag = 3, Size = (18, 40), EndScale = 0,
            Tints = ["#FFFFFF", "#FFF0B8"],
        }));

    static readonly Template<Particles> many = new("many sparkles", static () => new Particles(
        new Emitter("effects/ring") { Burst = 1, Lifetime = 0.45f, Size = 340, StartScale = 0.3f, FadeOut = 1, Tints = ["#FFF0B8"] },
        new Emitter("effects/star", "effects/sparkle", "effects/glint")
        {
            Burst = 16, Lifetime = (0.4f, 0.9f), Offset = (40, 80), Speed = (160, 560), Drag = 3, Size = (22, 52), EndScale = 0,
        }));

    public static void EmitFew(Visual from) => Emit(few, from);

    public static void EmitMany(Visual from) => Emit(many, from);

    static void Emit(Template<Particles> template, Visual from)
    {
        // They would be visible above a popup that covers what they belong to.
        if (Game.Current.Find<StateManager>()?.ShowingPopups.LastOrDefault(popUp => !popUp.IsClosing)?.Layer > Layers.Find(from)) return;
        Pool.I.Take(template, Overlay.I).CanvasPosition = from.CanvasArea.Center;
    }
}
