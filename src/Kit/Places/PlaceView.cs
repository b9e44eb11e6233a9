using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A place over the whole canvas, alive.</summary>
public sealed class PlaceView : Box
{
    const float Lead = 16, AppearTime = 0.8f;

    readonly bool hasAnimal;
    AnimalPuppet? animal;
    Box? foreground;

    /// <param name="hasAnimal">False if the screen shows the animal itself.</param>
    public PlaceView(Place place, bool hasAnimal = true) : base("place")
    {
        this.hasAnimal = hasAnimal;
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

    /// <summary>Height of the strip that is covered at the lower edge. The foreground is raised by it.</summary>
    public float Lift
    {
        get;
        set
        {
            field = value;
            foreground?.Y = -value;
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
        animal = hasAnimal && Scene.Animal is { } known ? Add(new AnimalPuppet(known) { Position = Scene.Stage }) : null;
        foreground = Add(new Box("foreground") { Anchor = Anchor.Fill, Y = -Lift, Children = [.. Scene.Foreground.Select(View)] });
        if (Scene.Air.Count > 0) Add(new Box("air") { Anchor = Anchor.Fill, Children = [new Particles(Scene.Air) { Lead = Lead }] });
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
