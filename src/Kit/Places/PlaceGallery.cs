using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Gallery pictures of the places and their animals.</summary>
static class PlaceGallery
{
    public static void Register(Gallery gallery)
    {
        foreach (var place in Scenery.LevelPlaces.Append(Scenery.Garden))
            gallery.Add($"scene-{place.Name}", () => new Canvas { Children = [new PlaceView(place)] });
        // The garden is left out, because its light never changes.
        foreach (var place in Scenery.LevelPlaces)
            gallery.Add($"scene-{place.Name}-later", () => new Canvas { Children = [new PlaceView(place with { Light = place.RepeatLight })] });
        gallery.Add("grounds", CreatePopUpBackgrounds);
        gallery.Add("animals", ShowAnimals, isGameScreen: false);
        gallery.AddStrip("home-life", 24, () => ShowPlace(Scenery.Garden));
        gallery.AddStrip("place-won", 2.2f, () => ShowPlace(Scenery.LevelPlaces[1], AnimalMood.Won));
    }

    /// <summary>Creates a page with the popup backgrounds of the levels' places, in both lights, and of the gardens.</summary>
    static Canvas CreatePopUpBackgrounds() => new()
    {
        Children =
        [
            .. Scenery.LevelPlaces.SelectMany(place => new[] { place, place with { Light = place.RepeatLight } })
                .Concat([Scenery.Garden, SeasonScenery.WinterGarden, SeasonScenery.EasterGarden])
                .Select((place, i) => new Skin("scenes/garden")
                {
                    Anchor = Anchor.TopLeft, Pivot = default, Size = new(180, 320), Position = new(i % 6 * 180, i / 6 * 320),
                    Picture = place.PopUpBackground,
                }),
        ],
    };

    static IEnumerator<Wait> ShowPlace(Place place, AnimalMood? mood = null)
    {
        var view = new PlaceView(place);
        Game.Current.Root.Add(new Canvas { Children = [view] });
        yield return Wait.Seconds(0.5f);
        if (mood is { } newMood) view.React(newMood);
    }

    /// <summary>Shows the animal of each default place five times, with different reactions.</summary>
    static IEnumerator<Wait> ShowAnimals()
    {
        var sheet = Game.Current.Root.Add(new Sheet("Animals"));
        var rows = Scenery.LevelPlaces.Append(Scenery.Garden).Select(place => place.Animal! with { Zoom = 0.3f })
            .Select(animal => Enumerable.Range(0, 5).Select(_ => new AnimalPuppet(animal) { Anchor = Anchor.Bottom }).ToArray()).ToArray();
        foreach (var pair in rows.Chunk(2))
            sheet.AddLine("", 120, [.. pair.SelectMany(row => row).Select(puppet => new Box { Size = new(92, 120), Children = [puppet] })]);
        yield return Wait.Frame;
        foreach (var row in rows) row[1].LeapInCheering();
        yield return Wait.Seconds(0.6f);
        foreach (var (column, mood, seconds) in new[] { (2, AnimalMood.Lost, 0.1f), (3, AnimalMood.Triple, 0.4f), (4, AnimalMood.Won, 0.1f) })
        {
            foreach (var row in rows) row[column].React(mood);
            yield return Wait.Seconds(seconds);
        }
    }
}
