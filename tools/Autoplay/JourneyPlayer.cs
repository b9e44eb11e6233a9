using System.Globalization;
using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Plays the whole game as somebody does who sees the screen and taps what is there, each thing twice, and who closes the window
/// at any moment. Notes what the screens promise; throws when something cannot be reached.</summary>
sealed class JourneyPlayer
{
    const float LongestWait = 30;
    const int MostActs = 2000;

    readonly string folder;
    readonly Window? window;
    readonly Painter painter = new();
    readonly Random random = new(7);
    Game game = null!;
    Hand hand = null!;

    /// <param name="folder">Where the progress is kept.</param>
    /// <param name="window">Where one can look on.</param>
    public JourneyPlayer(string folder, Window? window = null)
    {
        this.folder = folder;
        this.window = window;
        Start();
        Coins = GameData.GetGem();
    }

    /// <summary>A screen stands and is about to be answered.</summary>
    public event Action<string>? Arrived;

    /// <summary>A frame was drawn in the window.</summary>
    public event Action? Drawn;

    public int Coins { get; private set; }
    public int Boosters { get; private set; }
    public int Chests { get; private set; }

    /// <summary>The popups that were opened, each as often as it was.</summary>
    public List<string> Met { get; } = [];

    static GameState Top => StateManager.I.ShowingPopups.LastOrDefault() ?? StateManager.I.CurrentState!;

    public void PlayTo(int level)
    {
        for (var acts = 0; GameData.GetCurrentLevel() < level; acts++)
        {
            Require(acts < MostActs * level, $"level {GameData.GetCurrentLevel() + 1} never ends");
            Act();
            if (random.Next(Top.Name == "Game" ? 2000 : 25) == 0) Start();
        }
    }

    /// <summary>Keeps a picture of what is on the screen, when all of it has come.</summary>
    public void Photograph(string path)
    {
        hand.Wait(1);
        do Draw(0, new());
        while (!window!.IsArtReady);
        window.Screenshot(path);
        Draw(0, new());
    }

    /// <summary>Closes the game, if it runs, and opens it anew.</summary>
    void Start()
    {
        game?.Pause(true);
        game = new() { Random = new(random.Next()) };
        hand = new(game, Step);
        Program.Register(game, new StartOptions { DataFolder = folder });
        game.Get<GardenAds>().Viewer = () => true;
        game.Lasting.Add(new GameManager());
        StateManager.I.PopUpOpened += Met.Add;
        InterstitialGate.I.Shown += _ => Coins += Constant.BonusCoinsInterAds;
        var isNew = GameData.GetCurrentLevel() == 0;
        StateManager.I.Begin(isNew ? "Game" : "Home", enters: true);
        if (isNew) MergeGameAdapter.I.PlayGame("play_home", 0);
        hand.Wait();
    }

    /// <summary>For whoever looks on, every third frame will do.</summary>
    void Step(double seconds, FrameInput signals)
    {
        if (window is null || game.Clock.Frame % 3 > 0) game.Step(seconds, signals);
        else Draw(seconds, signals);
    }

    void Draw(double seconds, FrameInput signals)
    {
        window!.Begin(painter);
        game.Step(seconds, signals, painter);
        window.End();
        Drawn?.Invoke();
    }

    void Act()
    {
        Require(hand.WaitUntil(IsOpen, LongestWait), $"{Top.Name} never listens");
        Arrived?.Invoke(Top.Name);
        if (!IsOpen()) return;
        if (Top.Name == "Game") Match();
        else Answer(Top);
    }

    bool IsOpen() => Top.Name == "Game" || (Top.IsListening && !game.Root.Find<Shield>()!.IsUp);

    void Answer(GameState screen)
    {
        switch (screen.Name)
        {
            case "Home":
                // Now and then faster than what home would open by itself.
                if (random.Next(4) > 0 && hand.WaitUntil(() => StateManager.I.IsPopUpShowing, atMost: 3)) return;
                Tap(screen, $"Level {GameData.GetCurrentLevel() + 1}");
                break;
            case "TimeUp" when LikesFilm(screen):
                Tap(screen, "FREE");
                break;
            case "TimeUp":
                var price = screen.FindAll<PushButton>().First(button => button.Icon == "kit/coin").Text;
                var pays = Read(price) <= Coins && random.Next(3) == 0;
                if (pays) Coins -= Read(price);
                Tap(screen, pays ? price : "GIVE UP");
                break;
            case "Fail":
                Tap(screen, random.Next(2) == 0 ? "TRY AGAIN" : "HOME");
                break;
            case "OpenChest":
                var times = LikesFilm(screen) ? 2 : 1;
                if (Read(screen.Find<RewardView>()!.Text) is > 1 and var coins) Coins += times * coins;
                else Boosters += times;
                Chests++;
                Tap(screen, times == 2 ? "Claim x2" : "Claim");
                break;
            case "ClaimAllReward" when screen.Find<PushButton>() is { IsActive: false }:
                hand.Tap(screen);
                break;
            case "ClaimAllReward":
                foreach (var reward in screen.FindAll<RewardView>().Select(view => view.Reward))
                    if (reward.Kind == Rewards.I.Coins) Coins += reward.Quantity;
                Tap(screen, "CLAIM");
                break;
            case "StatePiggyBank":
                Coins += (int)screen.Find<Number>()!.Value;
                Tap(screen, "FREE");
                break;
            case "StarMultiple":
                Tap(screen, LikesFilm(screen) ? screen.Find<VideoButton>()!.Text : "Claim");
                break;
            case "NewPack":
                Tap(screen, "OK");
                break;
            case "Clear":
                Tap(screen, screen.FindAll<PushButton>().First(button => button.IsActive).Text);
                break;
            default:
                hand.Wait(0.2f);
                break;
        }
    }

    /// <summary>Watches every second film that is offered.</summary>
    bool LikesFilm(GameState screen) => screen.Find<VideoButton>() is { IsActive: true, Interactable: true } && random.Next(2) == 0;

    /// <summary>Twice in a breath, as impatient players do.</summary>
    void Tap(GameState screen, string word)
    {
        var button = screen.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == word);
        Require(button is not null, $"{screen.Name} has no button \"{word}\"");
        Require(game.Pointers.At(button!.CanvasArea.Center) == button, $"\"{word}\" cannot be reached on {screen.Name}");
        hand.Tap(button);
        hand.Tap(button);
        hand.Wait(0.1f);
    }

    /// <summary>Does what a lesson asks for; else takes a tile whose kind is in the dock already or lies open most often,
    /// not always wisely.</summary>
    void Match()
    {
        var lesson = game.Root.Find<TutorialCanvasController>();
        if (lesson is { Next.IsActive: true }) hand.Tap(lesson.Next);
        else if (lesson is { Hand: { IsActive: true, Alpha: > 0.5f } }) hand.Tap(lesson.Hand.CanvasPosition);
        else if (GameController.I.Level is { IsBusy: false, SubmitIsAllowed: true } level && level.FreeTiles.ToList() is { Count: > 0 } free)
        {
            var docked = level.Dock.GetInBoxTiles().ToList();
            hand.Tap(free.MaxBy(tile => 3 * docked.Count(tile.IsSameType) + free.Count(tile.IsSameType) + 2 * random.NextSingle())!);
        }
        hand.Wait(0.1f);
    }

    static void Require(bool isSo, string otherwise)
    {
        if (!isSo) throw new InvalidOperationException(otherwise);
    }

    static int Read(string amount) => int.Parse(amount.Replace(" ", ""), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);
}
