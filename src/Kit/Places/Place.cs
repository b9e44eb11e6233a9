using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A background scene: a drawing, usually with layers, an animal and particles.</summary>
/// <param name="Name">Name of its drawing in the scenes folder.</param>
public sealed record Place(string Name)
{
    internal string Drawing => $"scenes/{Name}";

    /// <summary>The layers behind the animal, from back to front.</summary>
    public IReadOnlyList<PlaceLayer> Layers { get; init; } = [];

    /// <summary>The layers in front of the animal.</summary>
    public IReadOnlyList<PlaceLayer> Foreground { get; init; } = [];

    public Animal? Animal { get; init; }

    /// <summary>Position of the animal's feet on the canvas.</summary>
    public Vector2 AnimalPosition { get; init; } = new(800, 1462);

    public IReadOnlyList<Emitter> Particles { get; init; } = [];

    /// <summary>Suffix of the flower pictures at the lower edge of the canvas; empty for those of the garden.</summary>
    public string FlowerSet { get; init; } = "";

    /// <summary>Picture of the flower bed that is shown as a banner ad.</summary>
    public Picture FlowerBed => FindFlowerPicture("ads/banner");
    /// <summary>Picture of the lawn behind the flower bed.</summary>
    public Picture Lawn => FindFlowerPicture("ads/lawn");

    /// <summary>Names of the pieces of music for the levels in this place.</summary>
    public IReadOnlyList<string> Music { get; init; } = ["MusicBG2", "MusicBG3"];

    /// <summary>Returns the name of the music for a level, counted from 1.</summary>
    public string GetMusic(int level) => Music[Math.Max(0, level - 1) % Places.LevelsPerPlace / 3 % Music.Count];

    /// <summary>Creates parts that are not layers, such as smoke, butterflies or a door that opens.</summary>
    public Func<IEnumerable<Visual>> CreateExtras { get; init; } = () => [];

    /// <summary>Pictures to prepare before the place is shown.</summary>
    public IEnumerable<Picture> Pictures => [.. LayerPictures, LayerPictures.First().Blurred, PopUpBackground, FlowerBed];

    IEnumerable<Picture> LayerPictures => Layers.Count == 0 ? [Picture.Find(Drawing)] : Layers.Concat(Foreground).Select(PictureOf);

    /// <summary>Returns the picture of a layer. Some kinds of <see cref="Light"/> have their own background.</summary>
    internal Picture PictureOf(PlaceLayer layer) => Picture.Find($"{Drawing}#{(layer.Part == "back" ? Light.Back : layer.Part)}");

    /// <summary>The whole drawing, blurred.</summary>
    public Picture Blurred => Picture.Find(Drawing).Blurred;

    /// <summary>A small copy of the drawing, to show until the drawing itself is ready.</summary>
    public Picture Thumbnail => Picture.Find(Drawing).Thumbnail;

    /// <summary>The drawing as a background of popups: blurred and tinted.</summary>
    public Picture PopUpBackground => Picture.Find(Drawing).ToBackdrop(PopUpTone);

    /// <summary>Colours of the popup background in the place's <see cref="Light"/>.</summary>
    public BackdropTone PopUpTone => Light.PopUpTone ?? DefaultPopUpTone;

    public BackdropTone DefaultPopUpTone { get; init; } = PopUpTones.Bright;

    /// <summary>Darkens the place while a tutorial highlights something.</summary>
    public DimmerTint DimmerTint { get; init; } = DimmerTint.Leaf;

    public bool IsSnowy => DefaultPopUpTone == PopUpTones.Snow;

    public PlaceLight Light { get; init; } = PlaceLight.Original;

    /// <summary>Light in every second round through all places, so that they look different when the player returns.</summary>
    public PlaceLight RepeatLight { get; init; } = PlaceLight.Evening;

    /// <summary>Returns the version of a picture with this place's flowers. During a season, all places have the same flowers.</summary>
    Picture FindFlowerPicture(string picture) =>
        Picture.Find(FlowerSet.Length > 0 && Game.Current.Find<SeasonArt>() is null ? $"{picture}-{FlowerSet}" : SeasonArt.FindPicture(picture));
}
