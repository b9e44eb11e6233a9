using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A place over the whole canvas, alive.</summary>
public sealed class PlaceView : Box
{
    const float Lead = 16, AppearTime = 0.8f;

    /// <summary>Where an animal stands at home when the play button is in its way: on its edge.</summary>
    public static readonly Vector2 HomeStage = new(620, 1456);

    AnimalPuppet? animal;
    Box? foreground;

    public PlaceView(Place place) : base("place")
    {
        Anchor = Anchor.Fill;
        Scene = place;
    }

    /// <summary>Setting it goes to another place.</summary>
    public Place Scene
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Build();
        }
    }

    /// <summary>How high a strip along its foot is covered at home: what stands in front is raised by it, and the animal sits on the
    /// play button.</summary>
    public float Lift
    {
        get;
        set
        {
            field = value;
            Raise();
        }
    }

    /// <summary>Comes into sight as a whole, once all of its drawing can be seen.</summary>
    public IEnumerator<Wait> Appear()
    {
        Alpha = 0;
        var art = Game.Find<Window>()?.Prepare(Scene.Pictures);
        yield return Wait.Until(() => art is not { IsDone: false });
        yield return this.FadeTo(1, AppearTime).With(Ease.InQuad);
    }

    /// <summary>Lets the animal show what it feels.</summary>
    public void React(PlaceMood mood) => animal?.React(mood);

    void Build()
    {
        DestroyChildren();
        if (Scene.Layers.Count == 0) Add(new Skin(Scene.Drawing) { Light = Scene.Light.Shade });
        foreach (var layer in Scene.Layers) Add(View(layer));
        if (Scene.Light.Glow is { } glow) Add(new Skin(glow) { Blend = Blend.Add });
        foreach (var thing in Scene.Life()) Add(thing);
        animal = Scene.Animal is null ? null : Add(new AnimalPuppet(Scene.Animal) { Position = Scene.Stage });
        foreground = Add(new Box("foreground") { Anchor = Anchor.Fill, Children = [.. Scene.Foreground.Select(View)] });
        if (Scene.Air.Count > 0) Add(new Box("air") { Anchor = Anchor.Fill, Children = [new Particles(Scene.Air) { Lead = Lead }] });
        Raise();
    }

    void Raise()
    {
        foreground?.Y = -Lift;
        animal?.Position = Lift == 0 ? Scene.Stage : HomeStage - new Vector2(0, Lift);
    }

    Image View(PlaceLayer layer)
    {
        var picture = Scene.PictureOf(layer).Name;
        var view = layer.IsStill ? new Skin(picture) : (Image)new LayerView(picture, layer);
        // Where the distance is painted anew for its light, that is in it already.
        if (layer.Part != "back" || Scene.Light.Back == "back") view.Light = Scene.Light.Shade;
        return view;
    }
}
