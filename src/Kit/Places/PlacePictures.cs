using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Every place, and what its animal can do.</summary>
static class PlacePictures
{
    public static void Register(Gallery gallery)
    {
        foreach (var place in Scenery.OnTheWay.Append(Scenery.Garden))
        {
            gallery.Add($"scene-{place.Name}", () => new Canvas { Children = [new PlaceView(place)] });
            gallery.Add($"scene-{place.Name}-later", () => new Canvas { Children = [new PlaceView(place with { Light = place.LaterLight })] });
        }
        gallery.Add("animals", Animals);
        gallery.AddStrip("home-life", 24, () => Watch(Scenery.Garden));
        gallery.AddStrip("place-won", 2.2f, () => Watch(Scenery.OnTheWay[1], PlaceMood.Won));
    }

    static IEnumerator<Wait> Watch(Place place, PlaceMood? mood = null)
    {
        var view = new PlaceView(place);
        Game.Current.Root.Add(new Canvas { Children = [view] });
        yield return Wait.Seconds(0.5f);
        if (mood is { } felt) view.React(felt);
    }

    /// <summary>A line for each: at rest, after a loss, at a triple, about to leap.</summary>
    static IEnumerator<Wait> Animals()
    {
        var sheet = Game.Current.Root.Add(new Sheet("Animals"));
        var lines = new List<AnimalPuppet[]>();
        foreach (var place in Scenery.OnTheWay.Append(Scenery.Garden))
        {
            var small = place.Animal! with { Size = 0.4f };
            AnimalPuppet[] line = [.. Enumerable.Range(0, 4).Select(_ => new AnimalPuppet(small) { Anchor = Anchor.Bottom })];
            sheet.Line("", 120, [.. line.Select(puppet => new Box { Size = new(220, 120), Children = [puppet] })]);
            lines.Add(line);
        }
        yield return Wait.Frame;
        foreach (var (column, mood, seconds) in new[] { (1, PlaceMood.Lost, 0.1f), (2, PlaceMood.Triple, 0.4f), (3, PlaceMood.Won, 0.1f) })
        {
            foreach (var line in lines) line[column].React(mood);
            yield return Wait.Seconds(seconds);
        }
    }
}
