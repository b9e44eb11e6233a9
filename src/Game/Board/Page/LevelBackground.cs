using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The place in which a level is played.</summary>
public sealed class LevelBackground : Canvas
{
    readonly Backdrop picture;
    readonly Fill overlay;

    public LevelBackground() : base("Background")
    {
        Layer = Layers.Board;
        Visible = false;
        Children =
        [
            picture = new("glade"),
            overlay = new() { Anchor = Anchor.Fill, Tint = Look.Dusk, Alpha = 0 },
        ];
    }

    /// <summary>Changes the place.</summary>
    public string Scene { set => picture.Scene = value; }

    /// <summary>Lies in the dusk while a lesson is given.</summary>
    public void Dim(bool isDimmed) => overlay.FadeTo(isDimmed ? 0.6f : 0, 0.3f);
}
