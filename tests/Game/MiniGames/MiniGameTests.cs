using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.MiniGames;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests the mini-games, which the home screen offers every few levels.</summary>
public sealed class MiniGameTests : IDisposable
{
    const int Prize = 50, ContinuePrice = 20, GameId = 7;

    readonly FreshGame fresh = new();

    public MiniGameTests()
    {
        var games = MiniGameManager.I.MiniGamePaths;
        games.Add(new("Two Doors", GameId, "Open the right one!", () => new TwoDoors()));
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = $"12|4|{Prize}|{games.Count - 1}" });
        GameData.SetLevel(11);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
    }

    static HomeButton MiniGameButton => Features.I.Get<MiniGameFeature>().Button;
    static int Level => MiniGameManager.GetLevelOfMiniGame(GameId);

    public void Dispose() => fresh.Dispose();

    [Theory]
    [InlineData("5|3|100|1,2", 5, 3, 100, "1,2")]
    [InlineData("5|3|-100|0", 5, 3, 0, "0")]
    [InlineData("5|3|100|1,x")]
    [InlineData("5|3|100|")]
    [InlineData("5|0|100|1")]
    [InlineData("0|3|100|1")]
    [InlineData("5|3|100")]
    [InlineData("five|3|100|1")]
    [InlineData("")]
    public void Setting_defines_when_and_which_mini_games_are_offered(
        string text, int start = 0, int levelDistance = 0, int prize = 0, string games = "")
    {
        var offer = MiniGameOffer.Parse(text);
        Assert.Equal(start > 0, offer is not null);
        if (offer is null) return;
        Assert.Equal((start, levelDistance, prize, games),
            (offer.StartAtLevel, offer.LevelDistance, offer.RewardCoin, string.Join(',', offer.GameIndexes)));
    }

    /// <summary>Each level is stored as one character. Characters such as 55296 are only half of a surrogate pair, but must be stored, too.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(55296, 55296)]
    [InlineData(65534, 65534)]
    [InlineData(65535, 1)]
    [InlineData(-3, 1)]
    public void Level_of_each_mini_game_is_restored_after_a_restart(int level, int expected)
    {
        MiniGameManager.SetLevelOfMiniGame(3, level);
        MiniGameManager.SetLevelOfMiniGame(5, 9);
        MiniGameManager.SetLevelOfMiniGame(-1, 5);
        fresh.Game.RaisePaused(true);
        new Game().Register(new Storage(new SafeFile(fresh.Game.Get<DataFolder>().GetPath("preferences"))));
        Assert.Equal((1, expected, 1, 9, 1), (MiniGameManager.GetLevelOfMiniGame(0), MiniGameManager.GetLevelOfMiniGame(3),
            MiniGameManager.GetLevelOfMiniGame(4), MiniGameManager.GetLevelOfMiniGame(5), MiniGameManager.GetLevelOfMiniGame(-1)));
    }

    [Theory]
    [InlineData(10, -1, false)]
    [InlineData(11, -1, true)]
    [InlineData(11, 11, false)]
    [InlineData(14, 11, false)]
    [InlineData(15, 11, true)]
    public void Home_button_of_mini_games_appears_every_few_levels(int level, int lastPlayedLevel, bool isShown)
    {
        if (lastPlayedLevel >= 0)
        {
            GameData.SetLevel(lastPlayedLevel);
            MiniGameOffer.OnPlayedOrSkipped();
        }
        GameData.SetLevel(level);
        Assert.Equal(isShown, MiniGameButton.IsShown());
    }

    [Fact]
    public void Home_button_stays_after_closing_the_popup_and_disappears_after_skipping_the_game()
    {
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(1);
        Assert.True(MiniGameButton.IsShown());
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("SKIP");
        fresh.Input.Wait(1);
        Assert.Equal((false, false, 1), (MiniGameButton.IsShown(), StateManager.I.IsPopUpShowing, Level));
    }

    /// <summary>Players who close the game right after the win keep the coins and cannot win them again.</summary>
    [Fact]
    public void Win_is_paid_and_saved_at_once()
    {
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("PLAY");
        var coinsBefore = Stock.Coins.Count;
        fresh.Input.Tap(fresh.Game.Root.Find<Control>("door")!);
        fresh.Input.Wait(0.5f);
        Assert.Equal((coinsBefore + Prize, 2, false), (Stock.Coins.Count, Level, MiniGameButton.IsShown()));
        fresh.Input.Wait(1);
        Tap("CLAIM");
        fresh.Input.Wait(2);
        Assert.Equal((coinsBefore + Prize, false), (Stock.Coins.Count, StateManager.I.IsPopUpShowing));
    }

    [Theory]
    [InlineData(true, 2 * Prize)]
    [InlineData(false, Prize - ContinuePrice)]
    public void Video_continues_the_game_and_doubles_the_prize_only_if_it_is_completed(bool isWatched, int gain)
    {
        fresh.Game.Get<LocalAdNetwork>().SimulatedViewer = () => isWatched;
        FirebaseRemoteConfigMgr.Fetch();
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("PLAY");
        var coinsBefore = Stock.Coins.Count;
        fresh.Input.Tap(fresh.Game.Root.Find<Control>("other door")!);
        fresh.Input.Wait(1);
        Tap("FREE");
        fresh.Input.Wait(1);
        Assert.Equal(isWatched, !IsOffered("FREE"));
        if (!isWatched) Tap($"{ContinuePrice}");
        fresh.Input.Tap(fresh.Game.Root.Find<Control>("door")!);
        fresh.Input.Wait(3);
        Tap("CLAIM X2");
        fresh.Input.Wait(3);
        Assert.Equal(coinsBefore + gain, Stock.Coins.Count);
    }

    /// <summary>The player pays to continue, and closes the game before or after using the additional chance.</summary>
    [Theory]
    [InlineData(false, ContinuePrice)]
    [InlineData(true, 0)]
    public void Price_to_continue_is_refunded_only_if_the_additional_chance_was_not_used(bool isUsed, int refund)
    {
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("PLAY");
        fresh.Input.Tap(fresh.Game.Root.Find<Control>("other door")!);
        fresh.Input.Wait(1);
        Tap($"{ContinuePrice}");
        if (isUsed) fresh.Input.Tap(fresh.Game.Root.Find<Control>("other door")!);
        fresh.Input.Wait(1);
        var coinsBefore = Stock.Coins.Count;
        for (var restart = 0; restart < 2; restart++)
        {
            _ = new MiniGameFeature();
            fresh.Input.Wait(0.1f);
        }
        Assert.Equal(coinsBefore + refund, Stock.Coins.Count);
    }

    [Fact]
    public void Hide_and_seek_can_be_continued_twice_and_pays_the_prize_for_the_right_chest()
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = $"12|4|{Prize}|0" });
        List<string> events = [];
        fresh.Game.Register<IAnalytics>(new RecordingAnalytics(events));
        // Level 6 has five chests.
        MiniGameManager.SetLevelOfMiniGame(0, 6);
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("PLAY");
        var game = fresh.Game.Root.Find<HideAndSeek>()!;
        string OpenChest(bool isRight)
        {
            Assert.True(fresh.Input.WaitUntil(() => game.IsGuessing));
            fresh.Input.Tap(game.Chests.First(chest => !chest.IsOpen && chest == game.HidingPlace == isRight));
            var offeredButton = "";
            Assert.True(fresh.Input.WaitUntil(() => game.IsGuessing
                || (offeredButton = new[] { "GIVE UP", "PLAY AGAIN", "CLAIM" }.FirstOrDefault(IsOffered) ?? "") != ""));
            fresh.Input.Wait(0.5f);
            return offeredButton;
        }

        Assert.Equal("", OpenChest(isRight: false));
        for (var chance = 0; chance < 2; chance++)
        {
            Assert.Equal("GIVE UP", OpenChest(isRight: false));
            Tap($"{ContinuePrice}");
        }
        Assert.Equal("PLAY AGAIN", OpenChest(isRight: false));
        // The final loss shows where the butterfly was.
        Assert.True(game.HidingPlace!.IsOpen);
        Assert.Contains($"Minigame_Result product_name={HideAndSeek.Info.GameName} result=lose", events);
        Tap("PLAY AGAIN");
        var coinsBefore = Stock.Coins.Count;
        Assert.Equal("CLAIM", OpenChest(isRight: true));
        Assert.Equal(coinsBefore + Prize, Stock.Coins.Count);
    }

    [Fact]
    public void Hide_and_seek_stays_short_for_players_who_have_often_played_it()
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = $"12|4|{Prize}|0" });
        MiniGameManager.SetLevelOfMiniGame(0, 100);
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("PLAY");
        Assert.True(fresh.Input.WaitUntil(() => fresh.Game.Root.Find<HideAndSeek>()!.IsGuessing));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Neither_the_back_key_nor_leaving_a_lost_game_gives_up_the_chance_to_play_again(bool usesBackKey)
    {
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("PLAY");
        fresh.Input.Tap(fresh.Game.Root.Find<Control>("other door")!);
        fresh.Input.Wait(1);
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(1);
        Assert.True(IsOffered("GIVE UP"));
        Tap("GIVE UP");
        fresh.Input.Wait(1);
        if (usesBackKey) fresh.Input.Press(Key.Back);
        else Tap("HOME");
        fresh.Input.Wait(1);
        Assert.Equal((false, true, 1), (StateManager.I.IsPopUpShowing, MiniGameButton.IsShown(), Level));
    }

    [Fact]
    public void Pause_warns_that_leaving_gives_up_the_game_until_it_is_won()
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = $"12|4|{Prize}|0" });
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("PLAY");
        var game = fresh.Game.Root.Find<HideAndSeek>()!;
        Assert.True(fresh.Input.WaitUntil(() => game.IsGuessing));
        Assert.True(IsWarnedInPause());
        fresh.Input.Tap(game.HidingPlace!);
        Assert.False(IsWarnedInPause());

        bool IsWarnedInPause()
        {
            fresh.Input.Press(Key.Back);
            fresh.Input.Wait(0.3f);
            var isWarned = fresh.Game.Root.Find<StateMiniGame>()!.FindAll<Label>()
                .Any(label => label is { IsActive: true, Text: "HOME and RESTART give up this game" });
            Tap("RESUME");
            fresh.Input.Wait(0.3f);
            return isWarned;
        }
    }

    /// <summary>The player pauses while the door is still opening.</summary>
    [Theory]
    [InlineData("RESUME")]
    [InlineData("HOME")]
    [InlineData("RESTART")]
    public void Prize_won_during_a_pause_is_not_lost(string button)
    {
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("PLAY");
        var coinsBefore = Stock.Coins.Count;
        fresh.Input.Tap(fresh.Game.Root.Find<Control>("door")!);
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(1);
        Assert.Equal(coinsBefore + Prize, Stock.Coins.Count);
        Tap(button);
        fresh.Input.Wait(0.5f);
        Assert.Equal(coinsBefore + Prize, Stock.Coins.Count);
        Tap("CLAIM");
    }

    /// <summary>The player leaves or restarts while the butterfly is still flying out of its chest.</summary>
    [Theory]
    [InlineData("HOME")]
    [InlineData("RESTART")]
    public void Prize_is_paid_even_if_the_player_leaves_or_restarts_right_after_finding_the_butterfly(string button)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = $"12|4|{Prize}|0" });
        MiniGameButton.Open();
        fresh.Input.Wait(1);
        Tap("PLAY");
        var (game, coinsBefore) = (fresh.Game.Root.Find<HideAndSeek>()!, Stock.Coins.Count);
        Assert.True(fresh.Input.WaitUntil(() => game.IsGuessing));
        fresh.Input.Tap(game.HidingPlace!);
        Assert.Equal(coinsBefore + Prize, Stock.Coins.Count);
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(0.3f);
        Tap(button);
        fresh.Input.Wait(4);
        Assert.Equal(coinsBefore + Prize, Stock.Coins.Count);
        Tap("CLAIM");
        fresh.Input.Wait(3);
        Assert.Equal((coinsBefore + Prize, false), (Stock.Coins.Count, StateManager.I.IsPopUpShowing));
    }

    /// <summary>Presses random buttons at random times. Videos are completed or cancelled at random.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Random_play_changes_coins_only_by_the_displayed_amounts(int seed)
    {
        var random = new Random(seed);
        fresh.Game.Get<LocalAdNetwork>().SimulatedViewer = () => random.Next(3) > 0;
        FirebaseRemoteConfigMgr.Fetch();
        Stock.Coins.Set(100);
        List<int> changes = [];
        StockChanges.I.Reported += change => changes.Add(change.Amount);
        for (var visit = 0; visit < 12; visit++)
        {
            GameData.SetLevel(20 + 4 * visit);
            var (level, oldChangeCount) = (Level, changes.Count);
            MiniGameButton.Open();
            for (var press = 0; press < 200 && StateManager.I.ShowingPopups.Count > 0; press++)
            {
                Control[] clickable = [];
                Assert.True(fresh.Input.WaitUntil(() => (clickable = GetClickableInPopUps()).Length > 0 || StateManager.I.ShowingPopups.Count == 0));
                if (clickable.Length > 0) fresh.Input.Tap(clickable[random.Next(clickable.Length)]);
                fresh.Input.Wait(random.NextSingle() * random.NextSingle());
            }
            Assert.Empty(StateManager.I.ShowingPopups);
            fresh.Input.Wait(3);
            // Coins may change only by the prize, which a video can double, and by the price to continue.
            var newChanges = changes[oldChangeCount..];
            Assert.All(newChanges, change => Assert.True(change == Prize || change == -Prize * 2 / 5));
            Assert.InRange(newChanges.Count(change => change > 0), 0, 2);
            Assert.InRange(Level, level, level + 1);
            if (newChanges.Contains(Prize)) Assert.Equal(level + 1, Level);
        }
    }

    bool IsOffered(string buttonText) =>
        fresh.Game.Root.Find<StateMiniGame>()!.FindAll<PushButton>().Any(pushButton => pushButton.Text == buttonText && pushButton.IsActive);

    void Tap(string button) => fresh.Input.Tap(fresh.Game.Root.Find<StateMiniGame>()!.Find<PushButton>(button)!);

    Control[] GetClickableInPopUps() => [.. fresh.Game.Root.FindAll<Control>().Where(control => control.IsActive && control.IsClickable
        && control.FindParent<PopUp>() is not null && fresh.Game.Pointers.HitTest(control.CanvasArea.Center) == control)];
}
