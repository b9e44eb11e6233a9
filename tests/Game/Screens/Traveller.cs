using System.Globalization;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Tests.Board;

namespace Trillium.Tests.Screens;

/// <summary>Plays the whole game as somebody does who sees the screen and taps what is there, each thing twice, and who closes the window
/// at any moment. Notes what the screens promise.</summary>
sealed class Traveller
{
    const float LongestWait = 30;

    readonly string folder;
    readonly Random random = new(7);
    Player player = null!;
    Hand hand = null!;

    public Traveller(string folder)
    {
        this.folder = folder;
        Start();
        Coins = GameData.GetGem();
    }

    public int Coins { get; private set; }
    public int Boosters { get; private set; }
    /// <summary>The popups that were opened, each as often as it was.</summary>
    public List<string> Met { get; } = [];

    public void PlayTo(int level)
    {
        while (GameData.GetCurrentLevel() < level)
        {
            Act();
            if (random.Next(Top.Name == "Game" ? 2000 : 25) == 0) Start();
        }
    }

    /// <summary>Closes the window, if there is one, and opens the game anew.</summary>
    void Start()
    {
        player?.Pause(true);
        player = new() { Random = new(random.Next()), Time = new HandClock() };
        hand = new(player);
        Program.Furnish(player, new StartOptions { DataFolder = folder });
        StateManager.I.PopUpOpened += Met.Add;
        var isNew = GameData.GetCurrentLevel() == 0;
        StateManager.I.Begin(isNew ? "Game" : "Home", enters: true);
        if (isNew) MergeGameAdapter.I.PlayGame("play_home", 0);
        hand.Wait();
    }

    void Act()
    {
        Assert.True(hand.WaitUntil(() => Top.Name == "Game" || (Top.IsListening && !player.Root.Find<Shield>()!.IsUp), LongestWait), $"{Top.Name} never listens");
        if (Top.Name == "Game") Match();
        else Answer(Top);
    }

    static GameState Top => StateManager.I.ShowingPopups.LastOrDefault() ?? StateManager.I.CurrentState!;

    void Answer(GameState screen)
    {
        switch (screen.Name)
        {
            case "Home":
                // Now and then faster than what home would open by itself.
                if (random.Next(4) > 0 && hand.WaitUntil(() => StateManager.I.IsPopUpShowing, atMost: 3)) return;
                Tap(screen, $"LEVEL {GameData.GetCurrentLevel() + 1}");
                break;
            case "TimeUp":
                var price = Read(screen.FindAll<PushButton>().First(button => button.Icon == "kit/coin").Text);
                if (price > Coins)
                {
                    Tap(screen, "GIVE UP");
                    break;
                }
                Coins -= price;
                Tap(screen, $"{price}");
                break;
            case "Fail":
                Tap(screen, random.Next(2) == 0 ? "TRY AGAIN" : "HOME");
                break;
            case "NewPack":
                Tap(screen, "OK");
                break;
            case "OpenChest":
                if (Read(screen.Find<RewardView>()!.Text) is > 1 and var coins) Coins += coins;
                else Boosters++;
                Tap(screen, "CLAIM");
                break;
            case "StatePiggyBank":
                Coins += (int)screen.Find<Number>()!.Value;
                Tap(screen, "FREE");
                break;
            case "StarMultiple":
                Tap(screen, "CLAIM");
                break;
            case "Clear":
                Tap(screen, screen.FindAll<PushButton>().First(button => button.IsActive).Text);
                break;
            default:
                hand.Wait(0.2f);
                break;
        }
    }

    /// <summary>Twice in a breath, as impatient players do.</summary>
    void Tap(GameState screen, string word)
    {
        var button = screen.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == word);
        Assert.True(button is not null, $"{screen.Name} has no button \"{word}\"");
        Assert.True(player.Pointers.At(button.CanvasArea.Center) == button, $"\"{word}\" cannot be reached on {screen.Name}");
        hand.Tap(button);
        hand.Tap(button);
        hand.Wait(0.1f);
    }

    /// <summary>Takes a tile whose kind is in the dock already, or lies open most often; not always wisely.</summary>
    void Match()
    {
        if (GameController.Instance.Lessons.IsTeaching)
        {
            new Newcomer(player).Act();
            hand.Wait(0.1f);
            return;
        }
        if (GameController.Instance.Level is not { IsBusy: false, SubmitIsAllowed: true } level || level.FreeTiles.ToList() is not { Count: > 0 } free)
        {
            hand.Wait(0.1f);
            return;
        }
        var docked = level.Dock.GetInBoxTiles().ToList();
        level.Tap(free.MaxBy(tile => 3 * docked.Count(tile.IsSameType) + free.Count(tile.IsSameType) + 2 * random.NextSingle())!);
        hand.Wait(0.1f);
    }

    static int Read(string amount) => int.Parse(amount, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);
}
