using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A place in which the game plays: its drawing in layers, the animal that lives there, what drifts through its air. One whose
/// drawing has no layers shows it whole and still.</summary>
/// <param name="Name">That of its drawing among the scenes.</param>
public sealed record Place(string Name)
{
    internal string Drawing => $"scenes/{Name}";

    /// <summary>From back to front, as far as the animal's stage.</summary>
    public IReadOnlyList<PlaceLayer> Layers { get; init; } = [];

    /// <summary>What stands before the animal.</summary>
    public IReadOnlyList<PlaceLayer> Foreground { get; init; } = [];

    public Animal? Animal { get; init; }

    /// <summary>Where the animal's feet stand. Usually the dock hides them, so that all above looks out from between it and the board.</summary>
    public Vector2 Stage { get; init; } = new(800, 1462);

    public IReadOnlyList<Emitter> Air { get; init; } = [];

    /// <summary>Which ones grow along the foot of the canvas; empty for those of the garden.</summary>
    public string Flowers { get; init; } = "";

    /// <summary>The flowers in their bed, and the lawn behind it.</summary>
    public Picture Bed => Planted("ads/banner");
    public Picture Lawn => Planted("ads/lawn");

    /// <summary>The pieces that are heard while levels are played there.</summary>
    public IReadOnlyList<string> Music { get; init; } = ["MusicBG2", "MusicBG3"];

    /// <summary>What is heard in a level, counted from 1: every three levels the next piece has its turn.</summary>
    public string MusicOf(int level) => Music[Math.Max(0, level - 1) % Places.LevelsInAPlace / 3 % Music.Count];

    /// <summary>Makes what else is alive there: smoke, butterflies, a door that opens.</summary>
    public Func<IEnumerable<Visual>> Life { get; init; } = () => [];

    /// <summary>Its drawing, to be prepared before it is seen.</summary>
    public IEnumerable<Picture> Pictures =>
        Layers.Count == 0 ? [Picture.Find(Drawing), Ground] : [.. Layers.Concat(Foreground).Select(PictureOf), Ground];

    /// <summary>What a layer shows in the present light.</summary>
    internal Picture PictureOf(PlaceLayer layer) => Picture.Find($"{Drawing}#{(layer.Part == "back" ? Light.Back : layer.Part)}");

    /// <summary>The whole of it out of focus.</summary>
    public Picture Calm => Picture.Find(Drawing).Blurred;

    /// <summary>A small copy of the drawing, for the first frames.</summary>
    public Picture Thumbnail => Picture.Find(Drawing).Thumbnail;

    /// <summary>What is left of it behind popups.</summary>
    public Picture Ground => Picture.Find(Drawing).Behind(Deep);

    /// <summary>The colours in which it lies behind popups, in its present light.</summary>
    public DeepTone Deep => Light.Tone ?? Tone;

    public DeepTone Tone { get; init; } = Tones.Bright;

    /// <summary>The light in which it lies while a lesson is given.</summary>
    public DuskLight Dusk { get; init; } = DuskLight.Leaf;

    public bool IsSnowy => Tone == Tones.Snow;

    public PlaceLight Light { get; init; } = PlaceLight.Own;

    /// <summary>In what light it lies when the way leads there again.</summary>
    public PlaceLight LaterLight { get; init; } = PlaceLight.Evening;

    /// <summary>A season has the same flowers everywhere.</summary>
    Picture Planted(string picture) =>
        Picture.Find(Flowers.Length > 0 && Game.Current.Find<SeasonArt>() is null ? $"{picture}-{Flowers}" : SeasonArt.Of(picture));
}
