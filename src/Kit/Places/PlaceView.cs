using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows a <see cref="Place"/>, an animated background scene, on the whole canvas.</summary>
public sealed class PlaceView : Box
{
    const float PrewarmSeconds = 16, AppearTime = 0.8f;

    readonly bool hasAnimal;
    AnimalPuppet? animal;
    Box? foreground;

    /// <param name="hasAnimal">False to leave out the scene's animal.</param>
    public PlaceView(Place place, bool hasAnimal = true) : base("place")
    {
        this.hasAnimal = hasAnimal;
        Anchor = Anchor.Fill;
        ShownPlace = place;
    }

    public Place ShownPlace
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Build();
        }
    }

    /// <summary>Height by which the foreground is moved up, for example above an ad banner.</summary>
    public float BottomMargin
    {
        get;
        set
        {
            field = value;
            foreground?.Y = -value;
        }
    }

    /// <summary>Loads the scene's pictures, then fades the scene in.</summary>
    public IEnumerator<Wait> Appear()
    {
        Alpha = 0;
        var preload = Game.Find<Window>()?.Preload(ShownPlace.Pictures);
        yield return Wait.Until(() => preload is not { IsDone: false });
        yield return this.FadeTo(1, AppearTime).With(Ease.InQuad);
    }

    public void React(AnimalMood mood) => animal?.React(mood);

    void Build()
    {
        DestroyChildren();
        if (ShownPlace.Layers.Count == 0) Add(new Skin(ShownPlace.Drawing) { Light = ShownPlace.Light.Shade });
        foreach (var layer in ShownPlace.Layers) Add(CreateView(layer));
        if (ShownPlace.Light.Glow is { } glow) Add(new Skin(glow) { Blend = Blend.Add });
        foreach (var extra in ShownPlace.CreateExtras()) Add(extra);
        animal = hasAnimal && ShownPlace.Animal is { } known ? Add(new AnimalPuppet(known) { Position = ShownPlace.AnimalPosition }) : null;
        foreground = Add(new Box("foreground") { Anchor = Anchor.Fill, Y = -BottomMargin, Children = [.. ShownPlace.Foreground.Select(CreateView)] });
        if (ShownPlace.Particles.Count > 0)
            Add(new Box("air") { Anchor = Anchor.Fill, Children = [new Particles(ShownPlace.Particles) { PrewarmSeconds = PrewarmSeconds }] });
    }

    Image CreateView(PlaceLayer layer)
    {
        var picture = ShownPlace.PictureOf(layer).Name;
        var view = layer.IsStill ? new Skin(picture) : (Image)new LayerView(picture, layer);
        view.Light = ShownPlace.Light.Shade;
        return view;
    }
}
