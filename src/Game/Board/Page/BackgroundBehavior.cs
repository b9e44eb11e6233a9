using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The background of a level: a place with its animal.</summary>
public sealed class BackgroundBehavior : Canvas
{
    readonly Dimmer dimmer = new() { Alpha = 0 };
    PlaceView place = new(Places.I.FindForLevel(1));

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
        next = next with { AnimalPosition = next.AnimalPosition - new Vector2(0, LevelScaler.BottomOffset) };
        if (place.ShownPlace == next) return;
        var previous = place;
        Insert(1, place = new PlaceView(next));
        dimmer.Colors = next.DimmerTint;
        if (Visible) Run(ReplacePlace(previous, place));
        else previous.Destroy();
    }

    /// <summary>Lets the animal react to what happens on the board.</summary>
    public void React(AnimalMood mood) => place.React(mood);

    /// <summary>Darkens the background during a lesson.</summary>
    public void Dim(bool isDimmed)
    {
        dimmer.FadeTo(isDimmed ? 1 : 0, 0.3f);
        Places.I.DimmerTint = isDimmed ? dimmer.Colors : null;
    }

    static IEnumerator<Wait> ReplacePlace(PlaceView previous, PlaceView next)
    {
        yield return Wait.For(next.Appear());
        previous.Destroy();
    }
}
