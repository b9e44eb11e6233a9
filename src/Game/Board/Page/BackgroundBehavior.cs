using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The place in which a level is played. Light dances in it, and now and then a petal falls.</summary>
public sealed class BackgroundBehavior : Canvas
{
    static readonly Spray light = new("effects/mote")
    {
        PerSecond = 1.5f, Life = (5, 9), Distance = (0, 700), Speed = (4, 16), Pull = new(0, -1), Size = (16, 34),
        Tints = ["#FFF6C8B0", "#FFFFFF90"], FadeIn = 0.3f,
    };

    static readonly Spray petals = new("effects/petal", "effects/petal-curled")
    {
        PerSecond = 0.25f, Life = (9, 13), Distance = (0, 600), Angle = (60, 120), Speed = (50, 90), Pull = new(3, 0), Size = (22, 34),
        Spin = (-60, 60), Tints = ["#FFFFFFE0", "#FFC2CFE0"], FadeIn = 0.2f,
    };

    readonly Backdrop picture;
    readonly Fill overlay;

    public BackgroundBehavior() : base("Background")
    {
        Layer = Layers.Board;
        Visible = false;
        Children =
        [
            picture = new("glade"),
            new Particles(light) { Position = new(540, 700) },
            new Particles(petals) { Position = new(540, 200) },
            overlay = new() { Anchor = Anchor.Fill, Tint = Look.Dusk, Alpha = 0 },
        ];
    }

    /// <summary>Changes the place.</summary>
    public string Scene { set => picture.Scene = value; }

    /// <summary>Lies in the dusk while a lesson is given.</summary>
    public void OnTutorial(bool isStart) => overlay.FadeTo(isStart ? 0.6f : 0, 0.3f);
}
