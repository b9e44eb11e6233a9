using Trillium.Engine;

namespace Trillium.Kit;

public static class KitPictures
{
    public static void Hang(Gallery gallery)
    {
        TileSheets.Hang(gallery);
        gallery.Add("kit", Buttons);
        gallery.Add("kit-panel", Panels);
        gallery.Add("kit-lists", Lists);
        gallery.Add("kit-puppets", Puppets);
        gallery.Add("kit-won", Won, settle: 2.5f);
        foreach (var scene in new[] { "autumn", "blossom", "garden", "glade", "lavender", "night", "orchard", "pond", "snow", "waterfall" })
            gallery.Add($"scene-{scene}", () => new Canvas { Children = [new Backdrop(scene)] });
        gallery.Add("kit-transition", () => Transition(0.6f));
    }

    static Canvas Buttons() => new()
    {
        Children =
        [
            new Backdrop("garden"),
            new Counter("kit/coin") { Position = new(-365, 78), Number = { Value = 1250 }, OnPlus = () => { } },
            new RoundButton("kit/gear") { Position = new(457, 84) },
            new ProgressBar { Position = new(-264, 498), Size = new(425, 57), Share = 14 / 20f, Text = "14 / 20" },
            new ProgressBar(Look.Petal) { Position = new(276, 498), Size = new(425, 57), Share = 3 / 10f, Text = "3 / 10" },
            new SideButton("kit/gift", "Daily") { Position = new(-434, 691), News = 1 },
            new SideButton("kit/piggy", "Piggy") { Position = new(-434, 899) },
            new SideButton("kit/wheel", "2 d 6 h") { Position = new(434, 691), News = 12 },
            new PushButton("PLAY", Look.Honey) { Y = 1552, Size = new(580, 213) },
            new PushButton("RESUME", Look.Leaf) { Y = 640, X = 0, Size = new(400, 150) },
            new PushButton("HOME", Look.Sky) { Y = 820, X = 0, Size = new(340, 125) },
            new PushButton("LEAVE", Look.Petal) { Y = 980, X = 0, Size = new(340, 125) },
            new PushButton("900", Look.Leaf) { Y = 1140, X = 0, Icon = "kit/coin" },
            new PushButton("LOCKED", Look.Leaf) { Y = 1320, X = -250, Size = new(340, 125), Interactable = false },
            new PushButton("FREE", Look.Leaf) { Y = 1320, X = 250, Size = new(340, 125), Icon = "icons/video", IconOff = "icons/video-off", Interactable = false },
        ],
    };

    /// <summary>Each line is one act, from its start to its end.</summary>
    static IEnumerator<Wait> Puppets()
    {
        const int moments = 8;
        (Func<IconPuppet> Build, string Act)[] acts =
        [
            (HomeIcons.LevelChest, "action"), (HomeIcons.StarChest, "action"), (HomeIcons.NoAds, "action"), (HomeIcons.SpecialOffer, "action"),
            (HomeIcons.MissionPass, "action"), (HomeIcons.PiggyBank, "action"), (HomeIcons.DailyReward, "action"), (HomeIcons.WeeklyOffer, "action"),
            (HomeIcons.Tournament, "action"), (() => new Chest(), "open"), (() => new GiftBox(), "Gift_Unbox"), (() => new LoadingFlower(), "Anim_LoadingAds"),
        ];
        var canvas = Player.Current.Root.Add(new Canvas { Children = [new Fill { Anchor = Anchor.Fill, Tint = Look.Leaf.Light }] });
        for (var line = 0; line < acts.Length; line++)
        {
            for (var moment = 0; moment < moments; moment++)
            {
                var puppet = acts[line].Build();
                canvas.Add(new Box { Anchor = Anchor.TopLeft, Position = new(70 + moment * 134, 90 + line * 154), Size = new(112, 112), Children = [puppet] });
                puppet.Play(acts[line].Act, from: puppet.Acts.First(act => act.Name == acts[line].Act).Length * moment / (moments - 1));
                puppet.Speed = 0;
            }
        }
        yield return Wait.Frame;
    }

    static IEnumerator<Wait> Transition(float at)
    {
        Player.Current.Root.Add(Buttons());
        var transition = Player.Current.Root.Add(new PetalTransition());
        transition.Play(() => { });
        yield return Wait.Seconds(at);
    }

    static IEnumerator<Wait> Lists()
    {
        var tabs = new TabBar(
            new("Shop", "kit/cart"), new("Collection", "kit/book") { HasNews = true }, new("Home", "kit/home"), new("Team", "kit/people"), new("Ranking", "kit/trophy"));
        var list = new ScrollView
        {
            Anchor = Anchor.Center, Y = 60, Size = new(776, 700), Before = 10, After = 10,
            Content = new Row { Upright = true, Gap = 12, Children = [.. Enumerable.Range(1, 30).Select(place => Line(place))] },
        };
        var button = new RoundButton("icons/info") { Position = new(430, 1300) };
        Player.Current.Root.Add(new Canvas
        {
            Children =
            [
                new Backdrop("pond"),
                new Panel("Ranking", Look.Sky) { Y = 560, Size = new(960, 1000), OnClose = () => { }, Children = [list, new ScrollBar(list)] },
                new Row { Y = 1260, X = -60, Gap = 16, Children = [new Cell { Children = [new Amount("kit/coin", "+100") { Anchor = Anchor.Center }] }, new Cell(CellKind.Chosen), new Cell(CellKind.Done), new Cell(CellKind.Sky)] },
                button,
                new Spinner { Position = new(430, 1480) },
                tabs,
            ],
        });
        tabs.Choose(2, isAnimated: false);
        yield return Wait.Seconds(0.5f);
        list.ScrollPosition = 0.8f;
        Bubble.Show(button, "What lies here opens at level 12.");
        Hint.Show("Copied!", 1650);
        yield return Wait.Seconds(0.5f);
    }

    static ListRow Line(int place) => new(place == 8 ? RowKind.Own : RowKind.Usual)
    {
        Children = [new Label($"{place}.", Look.Text) { Anchor = Anchor.Left, X = 70 }, new Label("Somebody", Look.Text) { Anchor = Anchor.Left, X = 240 }],
    };

    static Canvas Won() => new()
    {
        Children =
        [
            new Backdrop("glade"),
            new Veil(),
            new Rays { Y = 380 },
            new Box { Y = -60, Children = [Petals.Rain()] },
            new Chest { Anchor = Anchor.Top, Y = 380, Size = new(360, 360) },
            new Panel("Level complete!")
            {
                Y = 1100, Size = new(900, 1100),
                Children = [new PushButton("NEXT", Look.Honey) { Y = 800, Size = new(530, 194) }],
            },
        ],
    };

    static Canvas Panels() => new()
    {
        Children =
        [
            new Backdrop("glade"),
            new Veil(),
            new Panel("Level complete!")
            {
                Y = 900, Size = new(900, 1160), OnClose = () => { },
                Children =
                [
                    new ProgressBar { Y = 500, Size = new(680, 72), Share = 0.62f },
                    new Toggle(() => true, _ => { }) { Y = 320, X = -120 },
                    new Toggle(() => false, _ => { }) { Y = 320, X = 120 },
                    new PushButton("NEXT", Look.Honey) { Y = 830, Size = new(530, 194) },
                    new PushButton("HOME", Look.Sky) { Y = 1010, Size = new(340, 125) },
                ],
            },
            new Card { Y = 1700, Size = new(700, 300) },
        ],
    };
}
