using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Gallery pictures of the different kinds of lists.</summary>
static class ListGallery
{
    static readonly string[] names =
    [
        "Mirela", "Tomas", "Aiko", "Jonne", "Rosa", "Chidi", "Lucía", "<size=300%>Bobby</size>", "陽菜", "Oluwaseun", "Zoé", "You",
    ];

    sealed record RankedPlayer(int Rank, int Points)
    {
        public string Name => names[(Rank - 1) % names.Length];
        public string Country => Countries.I.All[Rank * 17 % Countries.I.All.Count].Code;
        public bool IsOwn => Rank == names.Length;
    }

    sealed record Message(string Text, bool IsOwn = false);

    public static void Register(Gallery gallery)
    {
        gallery.Add("kit-list", ShowListWithTooltip, isGameScreen: false);
        gallery.Add("kit-lists", ShowAllKinds, isGameScreen: false);
    }

    static ListView<RankedPlayer> CreateRanking(int count) => new(() => new RankedPlayerRow())
    {
        Gap = 14, SpaceBefore = 10, SpaceAfter = 10, IsRanking = true, IsPinned = player => player.IsOwn, Children = [new ScrollBar()],
        Items = [.. Enumerable.Range(1, count).Select(rank => new RankedPlayer(rank, 420 - 7 * rank))],
    };

    static IEnumerator<Wait> ShowListWithTooltip()
    {
        var list = CreateRanking(100);
        (list.Y, list.Size) = (776, new(800, 870));
        var infoButton = new RoundButton("icons/info") { Position = new(400, 1480) };
        var countries = Countries.I.All.Select(country => new DropDownItem(country.Name, country.Flag));
        var dropDown = new DropDown([.. countries]) { Position = new(-200, 1480), SelectedIndex = 60 };
        Game.Current.Root.Add(new Canvas
        {
            Children =
            [
                new PlaceView(Places.I.FindForLevel(21)), new BlurredBackground(),
                new Panel("Ranking", Look.Sky)
                {
                    Y = 720, Size = new(960, 1240), OnClose = () => { }, Children = [new SegmentedControl("Players", "Teams") { Y = 270 }, list],
                },
                infoButton, dropDown,
            ],
        });
        yield return Wait.Seconds(0.8f);
        list.Center(30);
        dropDown.Click();
        Tooltip.Show(infoButton,
            new AmountIcon("kit/coin", "500"), new AmountIcon("icons/magnet", "x2"), new AmountIcon("icons/clock", "15 min"),
            new AmountIcon("kit/star", "x3"));
        Toast.Show("Copied!", 1750);
        yield return Wait.Seconds(0.5f);
    }

    static IEnumerator<Wait> ShowAllKinds()
    {
        var chat = new ListView<Message>(() => new MessageRow())
        {
            StartsAtEnd = true, Gap = 16, SpaceBefore = 20, SpaceAfter = 20,
            Items =
            [
                new("Hello, everybody!"), new("Hi! We are eleven now."), new("Who wins the race this week?", IsOwn: true),
                new("Not me, I still look for the last triple of level 214. It hides somewhere under the ice, I am sure of it."),
                new("Shuffle once, then look at the left side.", IsOwn: true), new("<color=#FF0000>Thanks!</color>"),
            ],
        };
        var steps = new ListView<int>(() => new StepRow()) { Items = [.. Enumerable.Range(1, 12).Reverse()] };
        var emptyChat = new ListView<Message>(() => new MessageRow())
        {
            EmptyContent = new Row
            {
                Anchor = Anchor.Center, IsVertical = true, Gap = 20,
                Children =
                [
                    new Image("icons/chat") { Size = new(150, 150) },
                    new Label("Nobody has written yet", Look.Text with { Size = 34 }) { AutoSize = true },
                ],
            },
        };
        Game.Current.Root.Add(new Canvas
        {
            Children =
            [
                new Fill { Anchor = Anchor.Fill, Tint = "#E8F5DC" },
                CreateCard(new(-265, 480), CreateRanking(30)), CreateCard(new(265, 480), chat),
                CreateCard(new(-265, 1430), steps), CreateCard(new(265, 1430), emptyChat),
            ],
        });
        yield return Wait.Frame;
        steps.Center(12 - StepRow.CurrentStep);
        yield return Wait.Seconds(0.5f);
    }

    static Card CreateCard(System.Numerics.Vector2 position, Box list)
    {
        (list.Anchor, list.Size) = (Anchor.Fill, new(-60, -60));
        return new Card { Position = position, Size = new(500, 900), Children = [list] };
    }

    sealed class RankedPlayerRow : PaperRow<RankedPlayer>
    {
        readonly Avatar avatar = new() { Anchor = Anchor.Left, X = 122, Y = -4, Size = new(76, 76) };
        readonly Label rank, name, points;

        public RankedPlayerRow()
        {
            (Anchor, Size) = (Anchor.FillTop, new(-20, 108));
            Children =
            [
                rank = new("", Look.Text with { Size = 36 }) { Anchor = Anchor.Left, X = 46, Y = -4 },
                avatar,
                name = new("", Look.Text with { Size = 31 })
                {
                    Anchor = Anchor.Fill, Size = new(-330, 0), X = 18, Y = -4, Align = TextAlign.Left, ShrinksToFit = true,
                },
                new Image("kit/star") { Anchor = Anchor.Right, X = -106, Y = -6, Size = new(44, 44) },
                points = new("", Look.Text with { Size = 34 }) { Anchor = Anchor.Right, X = -50, Y = -4 },
            ];
        }

        protected override void Show(RankedPlayer player)
        {
            Background = player.IsOwn ? RowStyle.Highlighted : RowStyle.Default;
            (rank.Text, name.Text, points.Text) = ($"{player.Rank}", player.Name, $"{player.Points}");
            avatar.Show(player.IsOwn ? Portrait.Default : Portrait.FromName(player.Name), player.Country);
        }
    }

    sealed class MessageRow : ListRow<Message>
    {
        readonly Box bubble;
        readonly Label text;

        public MessageRow()
        {
            Anchor = Anchor.FillTop;
            Children =
            [
                bubble = new()
                {
                    Children =
                    [
                        new Skin("kit/bubble"),
                        text = new("", Look.Text with { Size = 30 })
                        {
                            Anchor = Anchor.Center, Y = -4, Width = 290, Wraps = true, AutoSize = true, Align = TextAlign.Left,
                        },
                    ],
                },
            ];
        }

        protected override void Show(Message message)
        {
            text.Text = message.Text;
            bubble.Size = new(350, text.Layout.Size.Y + 50);
            Height = bubble.Height;
            (bubble.Anchor, bubble.X) = message.IsOwn ? (Anchor.Right, -180) : (Anchor.Left, 180);
        }
    }

    sealed class StepRow : ListRow<int>
    {
        public const int CurrentStep = 5;

        readonly Label number;
        readonly Cell cell;

        public StepRow()
        {
            Children =
            [
                new Fill { Anchor = Anchor.Fill, Size = new(14, 0), Tint = "#B98A58" },
                cell = new() { Anchor = Anchor.Center, Children = [new Icon("kit/coin") { Size = new(-50, -40), Y = -6 }] },
                new Image("kit/portrait-sky") { Anchor = Anchor.Center, Size = new(72, 72) },
                number = new("", Look.Text) { Anchor = Anchor.Center },
            ];
        }

        protected override void Show(int step)
        {
            number.Text = $"{step}";
            Height = step == CurrentStep ? 230 : 128;
            cell.Size = new(160, Height - 30);
            cell.X = step % 2 == 0 ? 130 : -130;
            cell.Kind = step == CurrentStep ? CellKind.Highlighted : step < CurrentStep ? CellKind.Done : CellKind.Default;
        }
    }
}
