using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The canvas behind a level. It shows a place, such as an orchard, and the animal that lives there.</summary>
public sealed class BackgroundBehavior : Canvas
{
    readonly Dimmer dimmer = new() { Alpha = 0 };
    PlaceView placeView = new(Places.I.FindForLevel(1));

    public BackgroundBehavior() : base("Background")
    {
        Layer = Layers.Board;
        Visible = false;
        Children = [placeView, dimmer];
    }

    /// <summary>Changes the place, with an animation if the background is visible.</summary>
    public void GoTo(Place place)
    {
        // If an ad banner moves the controls up, the animal above them moves by the same distance.
        place = place with { AnimalPosition = place.AnimalPosition - new Vector2(0, LevelScaler.BottomOffset) };
        if (placeView.ShownPlace == place) return;
        var previous = placeView;
        Insert(1, placeView = new PlaceView(place));
        dimmer.Colors = place.DimmerTint;
        if (Visible) Run(ReplacePlace(previous, placeView));
        else previous.Destroy();
    }

    /// <summary>Lets the animal react to what happens on the board.</summary>
    public void React(AnimalMood mood) => placeView.React(mood);

    /// <summary>Darkens the background during a lesson, and tells other controls how to dim themselves.</summary>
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
