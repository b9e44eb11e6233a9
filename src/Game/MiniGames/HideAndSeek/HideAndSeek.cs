using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>A mini game: a butterfly hides in one of several chests, which then swap places.</summary>
public sealed class HideAndSeek : MiniGame
{
    const int InitialGuesses = 2, MinChests = 3, MaxSwaps = 15;
    const float HopInterval = 1.5f;
    const string WingSound = "wings";

    /// <summary>Title, ID, invitation and factory of this mini game.</summary>
    public static readonly MiniGamePath Info = new("Hide and Seek", 0, "Find the butterfly!", () => new HideAndSeek());

    static readonly Template<Particles> dust = new("empty chest", () => new Particles(new Emitter("effects/smoke")
    {
        Burst = 7, Lifetime = (0.7f, 1.3f), Offset = (10, 60), Angle = (-150, -30), Speed = (60, 190), Drag = 1.5f, Size = (50, 110),
        EndScale = 1.3f,
    }));

    readonly Box chestContainer;
    readonly Image rabbit;
    readonly Visual thoughtBubble;
    readonly HidingButterfly butterfly;
    readonly List<HidingChest> chests = [];
    Label instruction = new();
    Box guessesRow = new();
    Routine? round, idleFlight;
    int hopCount;
    int guessesLeft = InitialGuesses;

    public HideAndSeek() => Children =
    [
        new Skin(SeasonArt.FindPicture("mini/clearing")),
        rabbit = new("mini/rabbit-rest")
        {
            Anchor = Anchor.TopLeft, Position = new(419, 458), Pivot = new(0.5f, 1), Size = new(194, 244), Scale = new(-1, 1),
        },
        thoughtBubble = new Image("mini/thought")
        {
            Anchor = Anchor.TopLeft, Position = new(605, 152), Alpha = 0,
            Children = [new Image("kit/butterfly") { Position = new(22, 105), Size = new(146, 146), Rotation = 12 }],
        },
        new Image(SeasonArt.FindPicture("kit/mushroom")) { Anchor = Anchor.TopLeft, Position = new(64, 656), Size = new(96, 96) },
        new Image(SeasonArt.FindPicture("kit/mushroom")) { Anchor = Anchor.TopLeft, Position = new(115, 679), Size = new(58, 58) },
        new Image(SeasonArt.FindPicture("kit/flower")) { Anchor = Anchor.TopLeft, Position = new(754, 660), Size = new(92, 92), Rotation = 12 },
        new Image(SeasonArt.FindPicture("kit/flower")) { Anchor = Anchor.TopLeft, Position = new(680, 694), Size = new(60, 60), Rotation = -14 },
        chestContainer = new("chests") { Anchor = Anchor.Fill },
        butterfly = new(),
    ];

    public IReadOnlyList<HidingChest> Chests => chests;

    /// <summary>The chest in which the butterfly hides; null before the game starts.</summary>
    public HidingChest? HidingPlace { get; private set; }

    /// <summary>Whether the chests have finished swapping places.</summary>
    bool IsSwapFinished { get; set; }

    /// <summary>Whether it is the player's turn to guess.</summary>
    public bool IsGuessing { get; private set; }

    public override string WonTitle => "Found!";
    public override string ContinueTitle => "Keep Looking?";
    public override string LostTitle => "It Got Away";

    public override string ContinueText => chests.Count(chest => !chest.IsOpen) switch
    {
        1 => "One chest is left. It must be there!",
        2 => "Two chests are left. One more try!",
        _ => "Some chests are left. One more try!",
    };

    /// <summary>Each level of this mini game has one more chest or one more swap than the previous one, up to <see cref="MaxSwaps"/>.</summary>
    int ChestCount => MinChests + (Level >= 3 ? 1 : 0) + (Level >= 6 ? 1 : 0);

    int SwapCount => Math.Min(MaxSwaps, Level + 2 - (ChestCount - MinChests));

    float SwapTime => MathF.Max(0.3f, 0.62f - 0.03f * Level);

    public override string GetLossText(int prize) => $"Find it, and the {NumberLabel.GroupThousands(prize)} coins are yours.\nLook again?";

    public override Box CreateControls()
    {
        guessesRow = new Row { Anchor = Anchor.Center, Gap = 20 };
        instruction = new("", Look.Text with { Size = 44 }) { Y = 62, Size = new(780, 60), ShrinksToFit = true };
        UpdateControls();
        return new()
        {
            Size = new(820, 340),
            Children = [instruction, new Image("mini/tries") { Y = 214, Children = [guessesRow] }],
        };
    }

    public override void Load()
    {
        (guessesLeft, IsGuessing, IsSwapFinished, HidingPlace) = (InitialGuesses, false, false, null);
        rabbit.Picture = Picture.Find("mini/rabbit-rest");
        thoughtBubble.FadeTo(0, 0.2f);
        CreateChests();
        UpdateControls();
        round?.Cancel();
        round = Run(HideAndSwap());
    }

    public override void ReviveGame()
    {
        guessesLeft = 1;
        BeginGuessing();
    }

    /// <summary>Opens the chest that hides the butterfly, which then flies away.</summary>
    public override void GiveUp()
    {
        if (HidingPlace is not { IsOpen: false } chest) return;
        chest.Open();
        thoughtBubble.FadeTo(0, 0.2f);
        butterfly.Appear(chest.Mouth);
        Sounds.PlayLoop(WingSound);
        butterfly.FlyThrough(1.6f, chest.Mouth - new Vector2(60, 200), new(700, 200), new(960, -120))
            .Then(() => Sounds.StopLoop(WingSound));
    }

    protected override void OnCreate()
    {
        CreateChests();
        idleFlight = butterfly.Flutter();
        Scope.Every(HopInterval, HopNextChest);
    }

    void CreateChests()
    {
        foreach (var chest in chests) chest.Destroy();
        chests.Clear();
        foreach (var (x, y, width) in GetChestPlaces(ChestCount))
        {
            var chest = chestContainer.Add(new HidingChest { Position = new(x, y), Zoom = width / 480f });
            chest.Clicked += () => Guess(chest);
            chests.Add(chest);
        }
    }

    static (int X, int Y, int Width)[] GetChestPlaces(int count) => count switch
    {
        3 => [(164, 580, 292), (656, 580, 292), (410, 706, 318)],
        4 => [(146, 560, 246), (674, 560, 246), (276, 706, 272), (544, 706, 272)],
        _ => [(134, 548, 226), (686, 548, 226), (160, 706, 236), (410, 712, 250), (660, 706, 236)],
    };

    IEnumerator<Wait> HideAndSwap()
    {
        idleFlight?.Cancel();
        butterfly.KillTweens();
        if (!butterfly.Active) butterfly.Appear(new(410, 150));
        Sounds.PlayLoop(WingSound);
        var chest = HidingPlace = chests[Game.Random.Next(chests.Count)];
        yield return Wait.Seconds(0.4f);
        chest.Open();
        yield return Wait.Seconds(0.5f);
        yield return butterfly.FlyThrough(0.9f, chest.Mouth - new Vector2(60, 170), chest.Mouth);
        yield return butterfly.ScaleTo(0, 0.2f).With(Ease.InQuad);
        butterfly.Active = false;
        Sounds.StopLoop(WingSound);
        chest.Close();
        chest.Shake();
        yield return Wait.Seconds(0.7f);

        for (var i = 0; i < SwapCount; i++)
        {
            yield return Wait.Until(() => !IsPaused);
            yield return Wait.For(SwapChests());
        }
        thoughtBubble.FadeTo(1, 0.3f);
        BeginGuessing();
    }

    /// <summary>Swaps two random chests.</summary>
    IEnumerator<Wait> SwapChests()
    {
        var shuffled = chests.ToArray();
        Game.Random.Shuffle(shuffled);
        var (front, back) = shuffled[0].Y >= shuffled[1].Y ? (shuffled[0], shuffled[1]) : (shuffled[1], shuffled[0]);
        var (frontPlace, backPlace) = ((front.Position, front.Zoom), (back.Position, back.Zoom));
        front.BringToFront();
        Sounds.Play("chestSwap");
        front.JumpTo(backPlace.Position, -46, SwapTime);
        front.ScaleTo(backPlace.Zoom, SwapTime);
        back.ScaleTo(frontPlace.Zoom, SwapTime);
        yield return back.JumpTo(frontPlace.Position, 46, SwapTime);
        // Draw closer chests in front of more distant ones.
        foreach (var chest in chests.OrderBy(chest => chest.Y)) chest.BringToFront();
    }

    void Guess(HidingChest chest)
    {
        if (!IsGuessing || IsPaused || chest.IsOpen) return;
        IsGuessing = false;
        Sounds.Play("chestKnock");
        round = Run(chest == HidingPlace ? RevealButterfly(chest) : OpenEmptyChest(chest));
    }

    IEnumerator<Wait> RevealButterfly(HidingChest chest)
    {
        Delegate.RecordWin();
        chest.Open();
        yield return Wait.Seconds(0.25f);
        thoughtBubble.FadeTo(0, 0.2f);
        butterfly.Appear(chest.Mouth);
        Sounds.PlayLoop(WingSound);
        rabbit.Picture = Picture.Find("mini/rabbit-leap");
        rabbit.JumpTo(rabbit.Position, 90, 0.6f);
        Sounds.Play("guestFound");
        Sparkles.EmitMany(chest);
        yield return butterfly.FlyThrough(1.5f, chest.Mouth + new Vector2(90, -140), new(300, 260), new(470, 134));
        Delegate.EndGame(isWon: true);
    }

    IEnumerator<Wait> OpenEmptyChest(HidingChest chest)
    {
        chest.Open();
        yield return Wait.Seconds(0.25f);
        Pool.I.Take(dust, chestContainer).CanvasPosition = chest.CanvasArea.Center;
        Sounds.Play("guestGone");
        guessesLeft--;
        UpdateControls();
        yield return Wait.Seconds(0.8f);
        if (guessesLeft > 0) IsGuessing = true;
        else Delegate.EndGame(isWon: false);
    }

    /// <summary>Lets the next closed chest hop, to invite the player to guess.</summary>
    void HopNextChest()
    {
        if (!IsGuessing || IsPaused) return;
        var closedChests = chests.FindAll(chest => !chest.IsOpen);
        closedChests[++hopCount % closedChests.Count].Hop();
    }

    void BeginGuessing()
    {
        (IsGuessing, IsSwapFinished) = (true, true);
        UpdateControls();
    }

    /// <summary>Shows the current instruction and the number of guesses left.</summary>
    void UpdateControls()
    {
        instruction.Text = IsSwapFinished ? "Which chest hides the butterfly?" : "Watch the butterfly!";
        guessesRow.DestroyChildren();
        for (var i = 0; i < InitialGuesses; i++)
            guessesRow.Add(new Image(i < guessesLeft ? "mini/try-leaf" : "mini/try-leaf-lost") { Size = new(122, 133) });
    }
}
