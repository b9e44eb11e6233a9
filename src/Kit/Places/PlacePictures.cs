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

    /// <summary>A line for each: at rest, looking up, at three moments of its leaps, drooping.</summary>
    static IEnumerator<Wait> Animals()
    {
        (PlaceMood? Mood, float Seconds)[] moments =
            [(null, 0), (PlaceMood.Triple, 0.5f), (PlaceMood.Won, 0.1f), (PlaceMood.Won, 0.35f), (PlaceMood.Won, 1), (PlaceMood.Lost, 0.6f)];
        var sheet = Game.Current.Root.Add(new Sheet("Animals"));
        var animals = Scenery.OnTheWay.Append(Scenery.Garden).Select(place => place.Animal!).ToList();
        var actors = new List<(AnimalPuppet Puppet, PlaceMood Mood, float Start)>();
        foreach (var animal in animals)
        {
            var line = new List<Box>();
            foreach (var (mood, seconds) in moments)
            {
                var puppet = new AnimalPuppet(animal with { Size = 0.48f }) { Anchor = Anchor.Bottom };
                line.Add(new Box { Size = new(160, 160), Children = [puppet] });
                if (mood is { } felt) actors.Add((puppet, felt, 1 - seconds));
            }
            sheet.Line("", 150, [.. line]);
        }
        yield return Wait.Frame;
        var start = Game.Current.Clock.Game;
        foreach (var (puppet, mood, begin) in actors.OrderBy(actor => actor.Start))
        {
            yield return Wait.Until(() => Game.Current.Clock.Game - start >= begin);
            puppet.React(mood);
        }
        yield return Wait.Until(() => Game.Current.Clock.Game - start >= 1);
    }
}
