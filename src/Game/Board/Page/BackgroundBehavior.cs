using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The place in which a level is played.</summary>
public sealed class BackgroundBehavior : Canvas
{
    readonly Dusk dusk = new() { Alpha = 0 };
    PlaceView place = new(Places.I.OfLevel(1));

    public BackgroundBehavior() : base("Background")
    {
        Layer = Layers.Board;
        Visible = false;
        Children = [place, dusk];
    }

    /// <summary>Leads on to another place, which comes into sight over the former one if that is seen.</summary>
    public void GoTo(Place next)
    {
        // The animal looks over the dock, wherever that lies.
        next = next with { Stage = next.Stage - new Vector2(0, LevelScaler.Lift) };
        if (place.Scene == next) return;
        var former = place;
        Insert(1, place = new PlaceView(next));
        dusk.Tone = next.Dusk;
        if (Visible) Run(Cover(former, place));
        else former.Destroy();
    }

    /// <summary>Lets the animal of the place take part in what happens on the board.</summary>
    public void React(PlaceMood mood) => place.React(mood);

    /// <summary>Lies in the dusk while a lesson is given, so that only what is taught stands out.</summary>
    public void Dim(bool isDimmed)
    {
        dusk.FadeTo(isDimmed ? 1 : 0, 0.3f);
        Places.I.Dusk = isDimmed ? dusk.Tone : null;
    }

    static IEnumerator<Wait> Cover(PlaceView former, PlaceView next)
    {
        yield return Wait.For(next.Appear());
        former.Destroy();
    }
}
