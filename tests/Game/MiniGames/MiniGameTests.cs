using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.MiniGames;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class MiniGameTests : IDisposable
{
    const int Prize = 50, PriceToGoOn = 20, Id = 7;

    readonly FreshGame fresh = new();

    public MiniGameTests()
    {
        var games = MiniGameManager.I.MiniGamePaths;
        games.Add(new("Two Doors", Id, "Open the right one!", () => new TwoDoors()));
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = $"12|4|{Prize}|{games.Count - 1}" });
        GameData.SetLevel(11);
        StateManager.I.Begin("Home", enters: true);
    }

    static HomeDoor Butterfly => Features.I.Get<MiniGameFeature>().Door;
    static int Level => MiniGameManager.GetLevelOfMiniGame(Id);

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
    public void The_setting_says_when_and_what_is_played(string text, int start = 0, int distance = 0, int prize = 0, string games = "")
    {
        var offer = MiniGameOffer.Parse(text);
        Assert.Equal(start > 0, offer is not null);
        if (offer is null) return;
        Assert.Equal((start, distance, prize, games), (offer.StartAtLevel, offer.LevelDistance, offer.RewardCoin, string.Join(',', offer.Games)));
    }

    /// <summary>Also those whose numbers are halves of letters.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(55296, 55296)]
    [InlineData(65534, 65534)]
    [InlineData(65535, 1)]
    [InlineData(-3, 1)]
    public void Levels_are_kept_for_each_game(int level, int kept)
    {
        MiniGameManager.SetLevelOfMiniGame(3, level);
        MiniGameManager.SetLevelOfMiniGame(5, 9);
        MiniGameManager.SetLevelOfMiniGame(-1, 5);
        fresh.Game.Pause(true);
        new Game().Register(new Storage(new SafeFile(fresh.Game.Get<DataFolder>().File("preferences"))));
        Assert.Equal((1, kept, 1, 9, 1), (MiniGameManager.GetLevelOfMiniGame(0), MiniGameManager.GetLevelOfMiniGame(3),
            MiniGameManager.GetLevelOfMiniGame(4), MiniGameManager.GetLevelOfMiniGame(5), MiniGameManager.GetLevelOfMiniGame(-1)));
    }

    [Theory]
    [InlineData(10, -1, false)]
    [InlineData(11, -1, true)]
    [InlineData(11, 11, false)]
    [InlineData(14, 11, false)]
    [InlineData(15, 11, true)]
    public void The_butterfly_comes_every_few_levels(int level, int played, bool isThere)
    {
        if (played >= 0)
        {
            GameData.SetLevel(played);
            MiniGameOffer.OnPlayed();
        }
        GameData.SetLevel(level);
        Assert.Equal(isThere, Butterfly.IsShown());
    }

    [Fact]
    public void The_butterfly_stays_when_the_window_is_closed_and_leaves_when_the_game_is_skipped()
    {
        Butterfly.Open();
        fresh.Hand.Wait(1);
        fresh.Hand.Press(Key.Back);
        fresh.Hand.Wait(1);
        Assert.True(Butterfly.IsShown());
        Butterfly.Open();
        fresh.Hand.Wait(1);
        Tap("SKIP");
        fresh.Hand.Wait(1);
        Assert.Equal((false, false, 1), (Butterfly.IsShown(), StateManager.I.IsPopUpShowing, Level));
    }

    /// <summary>Whoever closes the window in the moment of the win has the coins, and cannot win them again.</summary>
    [Fact]
    public void A_win_is_paid_and_booked_at_once()
    {
        Butterfly.Open();
        fresh.Hand.Wait(1);
        Tap("PLAY");
        var before = Stock.Coins.Count;
        fresh.Hand.Tap(fresh.Game.Root.Find<Control>("door")!);
        fresh.Hand.Wait(0.5f);
        Assert.Equal((before + Prize, 2, false), (Stock.Coins.Count, Level, Butterfly.IsShown()));
        fresh.Hand.Wait(1);
        Tap("CLAIM");
        fresh.Hand.Wait(2);
        Assert.Equal((before + Prize, false), (Stock.Coins.Count, StateManager.I.IsPopUpShowing));
    }

    [Theory]
    [InlineData(true, 2 * Prize)]
    [InlineData(false, Prize - PriceToGoOn)]
    public void Only_a_video_that_was_watched_to_its_end_helps(bool isWatched, int won)
    {
        fresh.Game.Get<LocalAdNetwork>().Viewer = () => isWatched;
        FirebaseRemoteConfigMgr.Fetch();
        Butterfly.Open();
        fresh.Hand.Wait(1);
        Tap("PLAY");
        var before = Stock.Coins.Count;
        fresh.Hand.Tap(fresh.Game.Root.Find<Control>("other door")!);
        fresh.Hand.Wait(1);
        Tap("FREE");
        fresh.Hand.Wait(1);
        Assert.Equal(isWatched, !IsOffered("FREE"));
        if (!isWatched) Tap($"{PriceToGoOn}");
        fresh.Hand.Tap(fresh.Game.Root.Find<Control>("door")!);
        fresh.Hand.Wait(3);
        Tap("CLAIM X2");
        fresh.Hand.Wait(3);
        Assert.Equal(before + won, Stock.Coins.Count);
    }

    /// <summary>The game was closed in its midst, or after the chance was used.</summary>
    [Theory]
    [InlineData(false, PriceToGoOn)]
    [InlineData(true, 0)]
    public void Who_paid_to_go_on_has_the_coins_again_while_that_chance_was_not_used(bool isUsed, int givenBack)
    {
        Butterfly.Open();
        fresh.Hand.Wait(1);
        Tap("PLAY");
        fresh.Hand.Tap(fresh.Game.Root.Find<Control>("other door")!);
        fresh.Hand.Wait(1);
        Tap($"{PriceToGoOn}");
        if (isUsed) fresh.Hand.Tap(fresh.Game.Root.Find<Control>("other door")!);
        fresh.Hand.Wait(1);
        var left = Stock.Coins.Count;
        for (var start = 0; start < 2; start++)
        {
            _ = new MiniGameFeature();
            fresh.Hand.Wait(0.1f);
        }
        Assert.Equal(left + givenBack, Stock.Coins.Count);
    }

    [Fact]
    public void One_chest_hides_the_butterfly_and_a_lost_game_goes_on_twice()
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = $"12|4|{Prize}|0" });
        // With five chests.
        MiniGameManager.SetLevelOfMiniGame(0, 6);
        Butterfly.Open();
        fresh.Hand.Wait(1);
        Tap("PLAY");
        var game = fresh.Game.Root.Find<HideAndSeek>()!;
        string Guess(bool isRight)
        {
            Assert.True(fresh.Hand.WaitUntil(() => game.IsGuessing));
            fresh.Hand.Tap(game.Chests.First(chest => !chest.IsOpen && chest == game.HidingPlace == isRight));
            var next = "";
            Assert.True(fresh.Hand.WaitUntil(() => game.IsGuessing
                || (next = new[] { "GIVE UP", "PLAY AGAIN", "CLAIM" }.FirstOrDefault(IsOffered) ?? "") != ""));
            fresh.Hand.Wait(0.5f);
            return next;
        }

        Assert.Equal("", Guess(isRight: false));
        for (var chance = 0; chance < 2; chance++)
        {
            Assert.Equal("GIVE UP", Guess(isRight: false));
            Tap($"{PriceToGoOn}");
        }
        Assert.Equal("PLAY AGAIN", Guess(isRight: false));
        Tap("PLAY AGAIN");
        var before = Stock.Coins.Count;
        Assert.Equal("CLAIM", Guess(isRight: true));
        Assert.Equal(before + Prize, Stock.Coins.Count);
    }

    /// <summary>The door is still opening when the player asks for a pause.</summary>
    [Theory]
    [InlineData("RESUME")]
    [InlineData("HOME")]
    [InlineData("RESTART")]
    public void What_was_won_during_a_pause_is_not_lost(string way)
    {
        Butterfly.Open();
        fresh.Hand.Wait(1);
        Tap("PLAY");
        var before = Stock.Coins.Count;
        fresh.Hand.Tap(fresh.Game.Root.Find<Control>("door")!);
        fresh.Hand.Press(Key.Back);
        fresh.Hand.Wait(1);
        Assert.Equal(before, Stock.Coins.Count);
        Tap(way);
        fresh.Hand.Wait(0.5f);
        Assert.Equal(before + Prize, Stock.Coins.Count);
        Tap("CLAIM");
    }

    /// <summary>It still flies out of its chest when the player is gone.</summary>
    [Theory]
    [InlineData("HOME")]
    [InlineData("RESTART")]
    public void Whoever_has_found_the_butterfly_has_its_prize_however_soon_they_leave(string way)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = $"12|4|{Prize}|0" });
        Butterfly.Open();
        fresh.Hand.Wait(1);
        Tap("PLAY");
        var (game, before) = (fresh.Game.Root.Find<HideAndSeek>()!, Stock.Coins.Count);
        Assert.True(fresh.Hand.WaitUntil(() => game.IsGuessing));
        fresh.Hand.Tap(game.HidingPlace!);
        fresh.Hand.Press(Key.Back);
        fresh.Hand.Wait(0.3f);
        Tap(way);
        fresh.Hand.Wait(4);
        Assert.Equal(before + Prize, Stock.Coins.Count);
        Tap("CLAIM");
        fresh.Hand.Wait(3);
        Assert.Equal((before + Prize, false), (Stock.Coins.Count, StateManager.I.IsPopUpShowing));
    }

    /// <summary>Presses whatever there is, at any moment, with viewers who watch videos or leave them.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Coins_change_by_what_was_shown_whatever_is_pressed(int seed)
    {
        var random = new Random(seed);
        fresh.Game.Get<LocalAdNetwork>().Viewer = () => random.Next(3) > 0;
        FirebaseRemoteConfigMgr.Fetch();
        Stock.Coins.Set(100);
        List<int> changes = [];
        Bookings.I.Booked += booking => changes.Add(booking.Change);
        for (var visit = 0; visit < 12; visit++)
        {
            GameData.SetLevel(20 + 4 * visit);
            var (level, first) = (Level, changes.Count);
            Butterfly.Open();
            for (var press = 0; press < 200 && StateManager.I.ShowingPopups.Count > 0; press++)
            {
                Control[] open = [];
                Assert.True(fresh.Hand.WaitUntil(() => (open = Open()).Length > 0 || StateManager.I.ShowingPopups.Count == 0));
                if (open.Length > 0) fresh.Hand.Tap(open[random.Next(open.Length)]);
                fresh.Hand.Wait(random.NextSingle() * random.NextSingle());
            }
            Assert.Empty(StateManager.I.ShowingPopups);
            fresh.Hand.Wait(3);
            // A prize, perhaps doubled, and ways to go on that cost less.
            var visited = changes[first..];
            Assert.All(visited, change => Assert.True(change == Prize || change == -Prize * 2 / 5));
            Assert.InRange(visited.Count(change => change > 0), 0, 2);
            Assert.InRange(Level, level, level + 1);
            if (visited.Contains(Prize)) Assert.Equal(level + 1, Level);
        }
    }

    bool IsOffered(string button) =>
        fresh.Game.Root.Find<StateMiniGame>()!.FindAll<PushButton>().Any(other => other.Text == button && other.IsActive);

    void Tap(string button) => fresh.Hand.Tap(fresh.Game.Root.Find<StateMiniGame>()!.Find<PushButton>(button)!);

    Control[] Open() => [.. fresh.Game.Root.FindAll<Control>().Where(control => control.IsActive && control.IsClickable
        && control.Above<PopUp>() is not null && fresh.Game.Pointers.At(control.CanvasArea.Center) == control)];
}
