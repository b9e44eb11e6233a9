using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Gallery pictures of the kit's controls in different states.</summary>
public static class KitGallery
{
    static readonly ColorFamily[] colorFamilies = [Look.Honey, Look.Leaf, Look.Sky, Look.Petal, Look.Berry];

    public static void Register(Gallery gallery)
    {
        gallery.Add("kit-buttons", ShowButtons, isGameScreen: false);
        gallery.Add("kit-bars", CreateBars);
        gallery.Add("kit-paper", CreatePanels);
        gallery.Add("kit-won", CreateWonScreen, delay: 2.5f);
        gallery.Add("kit-puppets", ShowAnimations, isGameScreen: false);
        gallery.Add("kit-transition", ShowTransition, isGameScreen: false);
        PlaceGallery.Register(gallery);
        ListGallery.Register(gallery);
        PlayerGallery.Register(gallery);
        PlaceholderPanelGallery.Register(gallery);
        TileGallery.Register(gallery);
    }

    static IEnumerator<Wait> ShowButtons()
    {
        static PushButton CreateSmallButton(string text, ColorFamily family) => new(text, family) { Size = new(190, 70) };
        static Image CreateScene() => new("scenes/garden") { Size = new(135, 240) };
        PushButton[] pressedButtons = [.. colorFamilies.Select(family => CreateSmallButton("CLAIM", family))];
        var pressedRoundButton = new RoundButton("icons/pause");
        Image scene = CreateScene(), greyScene = CreateScene(), maskedScene = CreateScene();
        greyScene.Picture = scene.Picture.Grey;
        maskedScene.Picture = scene.Picture.MaskedBy("effects/heart");
        var editedField = new InputField("") { Size = new(470, 92), Text = "Ida und die 三人組" };
        Game.Current.Root.Add(new Sheet("Buttons")
            .AddLine("One for the next step, others by what they mean", 176,
                new PushButton("PLAY", Look.Honey) { Size = new(480, 176) }, new PushButton("RESUME", Look.Leaf) { Size = new(340, 125) })
            .AddLine("Resting", 84, [.. colorFamilies.Select(family => CreateSmallButton("CLAIM", family))])
            .AddLine("Pressed", 84, [.. pressedButtons])
            .AddLine("With a price or a video, within reach and out of it", 120,
                new PushButton("900", Look.Leaf) { Size = new(240, 88), Icon = "kit/coin" },
                new PushButton("FREE", Look.Leaf) { Size = new(240, 88), Icon = "icons/video" },
                new PushButton("FREE", Look.Leaf) { Size = new(240, 88), Icon = "icons/video", Interactable = false },
                new PushButton("A very long word", Look.Sky) { Size = new(240, 88) })
            .AddLine("Keys", 130,
                new RoundButton("kit/gear"), pressedRoundButton, new RoundButton("icons/back") { Interactable = false },
                new RoundButton("icons/send", Look.Honey), new RoundButton("icons/plus", Look.Leaf), new RoundButton("icons/info", Look.Sky),
                new RoundButton("icons/trash", Look.Petal), new CloseButton())
            .AddLine("Features at the side of the home screen", 200,
                new SideButton("kit/gift", "Daily") { BadgeCount = 1 }, new SideButton(HomeIcons.PiggyBank(), "Piggy"),
                new SideButton("kit/wheel", "2 d 6 h") { BadgeCount = 12 }, new SideButton(HomeIcons.Tournament(), "Finished") { BadgeCount = 120 },
                new SideButton("icons/weekly", "Level 15") { IsLocked = true })
            .AddLine("Switches", 100,
                new Toggle(() => true, _ => { }), new Toggle(() => false, _ => { }),
                new SegmentedControl("Players", "Teams") { Size = new(500, 88) })
            .AddLine("Fields", 110, new InputField("Name of your team") { Size = new(470, 92) }, editedField)
            .AddLine("Any picture: small, without its colours, through the shape of another", 260, scene, greyScene, maskedScene));
        yield return Wait.Frame;
        foreach (var button in pressedButtons) button.PressEffect.ShowPressed();
        pressedRoundButton.PressEffect.ShowPressed();
        editedField.BeginEdit();
        for (var i = 0; i < 3; i++) Game.Current.Focus?.HandleKeys(new FrameInput { Keys = { Key.Left }, Shift = true });
        yield return Wait.Seconds(0.3f);
    }

    static Sheet CreateBars()
    {
        static ProgressBar CreateBar(ColorFamily family, float progress, string text = "") =>
            new(family) { Size = new(230, 46), Progress = progress, Text = text };
        return new Sheet("Numbers and bars")
            .AddLine("What the player has", 110,
                new Counter("kit/coin") { Number = { Value = 1250 }, OnPlusClicked = () => { } },
                new Counter("kit/heart") { Number = { Value = 5 } },
                new Counter("kit/coin") { Number = { Value = 1234567 }, OnPlusClicked = () => { } })
            .AddLine("Empty, begun, half, full", 70,
                CreateBar(Look.Honey, 0), CreateBar(Look.Honey, 0.01f), CreateBar(Look.Honey, 0.5f, "5 / 10"), CreateBar(Look.Honey, 1, "FULL"))
            .AddLine("Colours", 70, CreateBar(Look.Leaf, 0.6f), CreateBar(Look.Petal, 0.6f), CreateBar(Look.Sky, 0.6f), CreateBar(Look.Honey, 0.6f))
            .AddLine("Any size, with a head that rides along", 110,
                new ProgressBar { Size = new(700, 92), Progress = 0.4f, Text = "4 / 10", Head = new Image("kit/star") { Size = new(110, 110) } },
                new ProgressBar(Look.Leaf) { Size = new(200, 30), Progress = 0.7f })
            .AddLine("Rewards", 150,
                new AmountIcon("kit/coin", "+100"), new AmountIcon("icons/magnet", "x2"), new AmountIcon("icons/shuffle", "x1"),
                new AmountIcon("icons/undo", "x3"),
                new AmountIcon("icons/clock", "15 min"), new AmountIcon("kit/gift", ""))
            .AddLine("News", 90, new Badge { Count = 1 }, new Badge { Count = 27 }, new Badge { Count = 300 }, new Dot())
            .AddLine("Waiting", 150, new Spinner(), new Box { Size = new(140, 140), Children = [new LoadingFlower()] })
            .AddLine("Lettering", 90, [.. colorFamilies.Select(family => new Label("Petal", Look.Title(family, 62)) { AutoSize = true })])
            .AddLine("", 30,
                new Label("Name 24", Look.OutlinedText) { AutoSize = true }, new Label("Running text", Look.Text) { AutoSize = true },
                new Label("<color=#B83A6B>One</color> word <size=130%>larger</size>", Look.Text) { AutoSize = true })
            .AddLine("Tabs", 270, CreateTabs());
    }

    static Sheet CreatePanels() => new Sheet("Paper")
        .AddLine("Ribbons", 150, [.. colorFamilies.Take(3).Select(family => new Ribbon("Title", family) { Size = new(320, 320 * 232 / 900f) })])
        .AddLine("A panel grows as it needs", 460,
            new Panel("Small", Look.Sky) { Size = new(470, 440), OnClose = () => { } },
            new Panel("A rather long headline", Look.Berry) { Size = new(470, 440) })
        .AddLine("A card, a hollow", 250,
            new Card { Size = new(470, 230) }, new Box { Size = new(470, 230), Children = [new Skin("kit/inset")] })
        .AddLine("One among others: usual, the one that counts now, over, of another kind", 250,
            [.. Enum.GetValues<CellKind>().Select(kind => new Cell(kind)
            {
                Size = new(200, 230),
                Children =
                [
                    new Label("Day 3", Look.Text with { Size = 30 }) { Y = 36 },
                    new AmountIcon("kit/coin", "+50") { Anchor = Anchor.Center, Y = 16 },
                ],
            })]);

    static TabBar CreateTabs()
    {
        var tabs = new TabBar(
            new("Shop", "kit/cart"), new("Collection", "kit/book") { HasDot = true }, new("Home", "kit/home"),
            new("Team", "kit/people"), new("Ranking", "kit/trophy"));
        tabs.Select(2, isAnimated: false);
        return tabs;
    }

    static Canvas CreateWonScreen() => new()
    {
        Children =
        [
            new PlaceView(Places.I.FindForLevel(1)), new BlurredBackground(), new Rays { Y = 380 }, new Box { Y = -60, Children = [Confetti.Rain()] },
            new Chest { Y = 560 },
            new Panel("Level Complete!")
            {
                Y = 1100, Size = new(900, 1100),
                Children = [new PushButton("NEXT", Look.Honey) { Y = 800, Size = new(530, 194) }],
            },
        ],
    };

    /// <summary>Shows one animation per line, as still pictures from its start to its end.</summary>
    static IEnumerator<Wait> ShowAnimations()
    {
        const int columns = 8;
        (Func<IconPuppet> Build, string Animation)[] animations =
        [
            (HomeIcons.LevelChest, "action"), (HomeIcons.StarChest, "action"), (HomeIcons.NoAds, "action"), (HomeIcons.SpecialOffer, "action"),
            (HomeIcons.MissionPass, "action"), (HomeIcons.PiggyBank, "action"), (HomeIcons.DailyReward, "action"), (HomeIcons.WeeklyOffer, "action"),
            (HomeIcons.Tournament, "action"), (() => new GiftBox(), "Gift_Unbox"),
            (() => new LoadingFlower(), "Anim_LoadingAds"),
        ];
        var sheet = Game.Current.Root.Add(new Sheet("Acts"));
        foreach (var (build, animation) in animations)
        {
            IconPuppet[] puppets = [.. Enumerable.Range(0, columns).Select(_ => build())];
            sheet.AddLine("", 88, [.. puppets.Select(puppet => new Box { Size = new(96, 96), Children = [puppet] })]);
            foreach (var (column, puppet) in puppets.Index())
            {
                puppet.Play(animation, startSeconds: puppet.Animations.First(clip => clip.Name == animation).Length * column / (columns - 1));
                puppet.Speed = 0;
            }
        }
        yield return Wait.Frame;
    }

    static IEnumerator<Wait> ShowTransition()
    {
        Game.Current.Root.Add(new Canvas { Children = [new PlaceView(Places.I.Home)] });
        Game.Current.Root.Add(new PetalTransition()).Play(() => { });
        yield return Wait.Seconds(0.6f);
    }
}
