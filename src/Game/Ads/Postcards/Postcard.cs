using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>A postcard from one of the game's places, shown as a full-screen ad.</summary>
sealed class Postcard : Box
{
    /// <summary>For each postcard, the place, its name in the greeting and the animal's text.</summary>
    static readonly (Place Place, string Name, string Text)[] contents =
    [
        (Scenery.Find("pond"), "the pond", "The water is lovely. Come in!"),
        (Scenery.Find("autumn"), "the autumn wood", "I raked all the leaves. Now I live in them."),
        (Scenery.Find("glade"), "the glade", "The moss is soft. I saved you a spot."),
        (Scenery.Find("night"), "the lantern wood", "You should see who dances here at night."),
        (Scenery.Find("blossom"), "the cherry valley", "I crossed the bridge. It held!"),
        (Scenery.Find("orchard"), "the orchard", "I only took one apple. And then one more."),
        (Scenery.Find("snow"), "the snowy hills", "Cold nose, warm heart."),
        (Scenery.Find("waterfall"), "the waterfall", "I washed behind my ears. Twice."),
        (Scenery.Find("lavender"), "the lavender hills", "It smells so good that I fell asleep."),
        (Scenery.Find("alps"), "the mountains", "I whistled. The mountain whistled back."),
        (Scenery.Find("coral"), "the coral garden", "No need to water anything here. I checked."),
        (Scenery.Find("lighthouse"), "Lighthouse Bay", "I am the captain. We sail after my nap."),
        (Scenery.Find("market"), "the market", "Everyone here knows my name: Good Dog!"),
        (Scenery.Find("oasis"), "the oasis", "With ears like mine I can hear you smile."),
        (Scenery.Find("sunflowers"), "Sunflower Hill", "They all turned to look at me. I waved."),
        (Scenery.Garden, "your garden", "Everything is in bloom. I water it daily."),
    ];

    /// <summary>Scale of the place's picture on the postcard.</summary>
    public const float ViewScale = 850f / 1080;

    public Postcard(int index)
    {
        var (place, name, text) = contents[index];
        Name = place.Name;
        Size = new(940, 1340);
        var view = new Image($"scenes/{place.Name}") { Anchor = Anchor.TopLeft, Pivot = default, Position = new(45, 45) };
        view.Size *= ViewScale;
        view.Picture = view.Picture.MaskedBy("ads/window");
        Children =
        [
            new SoftShadow(),
            new Skin("ads/postcard"),
            view,
            new Label($"Greetings from {name}!", Look.Text with { Size = 56, Weight = FontWeight.ExtraBold })
            {
                Y = 1160, Size = new(840, 80), ShrinksToFit = true,
            },
            new Label(text, Look.Text with { Size = 40 }) { Y = 1244, Size = new(840, 60), ShrinksToFit = true },
            Writer = new(place.Animal!) { Position = new(650, 1056), Zoom = 0.95f },
            Stamp = new Image("ads/stamp")
            {
                Anchor = Anchor.TopRight, Position = new(-150, 165), Size = new(180, 214), Rotation = 5,
                Children =
                [
                    new Image("kit/flower") { Anchor = Anchor.Center, Size = new(124, 124) },
                    new Image("ads/postmark") { Anchor = Anchor.Center, Position = new(-105, 60), Size = new(264, 139), Rotation = -14 },
                ],
            },
        ];
        if (place != Scenery.Garden) return;
        // In the garden, the animal is a duckling on grass. Hide its shadow, which is drawn as a ring of water.
        (Writer.Position, Writer.Zoom) = (new(764, 1140), 0.7f);
        Writer.Find<Image>("shadow")!.Active = false;
    }

    public static IReadOnlyList<string> PlaceNames { get; } = [.. contents.Select(card => card.Place.Name)];

    /// <summary>Number of postcards to choose from. The last one shows the player's garden in bloom, so leave it out while snow lies there.</summary>
    public static int AvailableCount => contents.Length - (Places.I.Home.IsSnowy ? 1 : 0);

    public Box Stamp { get; }
    public AnimalPuppet Writer { get; }
}
