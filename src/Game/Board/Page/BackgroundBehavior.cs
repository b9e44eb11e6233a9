using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The background of a level: a place with its animal.</summary>
public sealed class BackgroundBehavior : Canvas
{
    readonly Dusk dimmer = new() { Alpha = 0 };
    PlaceView place = new(Places.I.OfLevel(1));

    public BackgroundBehavior() : base("Background")
    {
        Layer = Layers.Board;
        Visible = false;
        Children = [place, dimmer];
    }

    /// <summary>Changes the place, with an animation if it is visible.</summary>
    public void GoTo(Place next)
    {
        // Keep the animal above the dock, whose height varies.
        next = next with { Stage = next.Stage - new Vector2(0, LevelScaler.BottomOffset) };
        if (place.Scene == next) return;
        var previous = place;
        Insert(1, place = new PlaceView(next));
        dimmer.Tone = next.Dusk;
        if (Visible) Run(ReplacePlace(previous, place));
        else previous.Destroy();
    }

    /// <summary>Lets the animal react to what happens on the board.</summary>
    public void React(PlaceMood mood) => place.React(mood);

    /// <summary>Darkens the background during a lesson.</summary>
    public void Dim(bool isDimmed)
    {
        dimmer.FadeTo(isDimmed ? 1 : 0, 0.3f);
        Places.I.Dusk = isDimmed ? dimmer.Tone : null;
    }

    static IEnumerator<Wait> ReplacePlace(PlaceView previous, PlaceView next)
    {
        yield return Wait.For(next.Appear());
        previous.Destroy();
    }
}
