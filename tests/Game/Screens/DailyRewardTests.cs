using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class DailyRewardTests : IDisposable
{
    /// <summary>What the calendar gives on the second day.</summary>
    const int Today = 50;

    readonly FreshGame fresh = new();
    readonly Films films = new();
    readonly GameState calendar;

    public DailyRewardTests()
    {
        fresh.Game.Register<IDailyRewardGame>(films);
        fresh.Game.Register<IRewardedVideos>(films);
        StateManager.I.Begin("Home", enters: false);
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Hand.Wait();
        // The second day, which a video doubles.
        ClaimCycle.TryClaim(Claim.Normal, Ports.TimeServerManager.I.UtcNow.AddDays(-1));
        calendar = StateManager.I.LoadPopup(DailyRewardFeature.PopUp)!;
        fresh.Hand.Wait(1);
    }

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void A_film_that_fails_pays_nothing_and_leaves_the_choice()
    {
        films.AreWatched = false;
        Tap("Claim x2");
        Assert.Equal((1000, true), (Stock.Coins.Count, Find("Claim")!.Interactable));
        Tap("Claim");
        Assert.Equal(1000 + Today, Stock.Coins.Count);
    }

    [Fact]
    public void A_day_pays_twice_at_most_and_then_the_calendar_closes()
    {
        fresh.Hand.Press(Key.Back);
        fresh.Hand.Wait(1);
        Assert.Equal((true, "Claim"), (calendar.IsAlive, AtHome()));
        Tap("Claim x2");
        // A second one for a video is no reason to call the player back.
        Assert.Equal("14:00:00", AtHome());
        Assert.Equal((1000 + 2 * Today, false), (Stock.Coins.Count, Find("Claim") is not null));
        Tap("Get more");
        Assert.Equal((1000 + 3 * Today, false), (Stock.Coins.Count, Find("Get more") is not null));
        fresh.Hand.Wait(1);
        Assert.False(calendar.IsAlive);
        Assert.Equal(["2 x2", "2 x1"], films.Told);

        static string AtHome() => Features.I.Get<DailyRewardFeature>().Door.Text();
    }

    [Fact]
    public void A_film_that_ends_after_midnight_counts_for_the_day_on_which_it_was_asked_for()
    {
        films.Hours = 14.1;
        Tap("Claim x2");
        Assert.Equal((1000 + 2 * Today, 3), (Stock.Coins.Count, ClaimCycle.Look(Ports.TimeServerManager.I.UtcNow).Day));
    }

    [Fact]
    public void Claimed_by_a_clock_that_was_days_ahead_it_opens_again_tomorrow()
    {
        var today = Ports.TimeServerManager.I.UtcNow;
        ClaimCycle.TryClaim(Claim.Normal, today.AddDays(5));
        fresh.Hand.Wait(1.1f);
        Assert.Equal(Claim.Normal, ClaimCycle.Look(today.AddDays(1)).Open);
    }

    [Fact]
    public void It_does_so_too_when_the_game_stays_open_overnight()
    {
        var time = TimeServerManager.I;
        time.TestOffset = TimeSpan.FromDays(10);
        Assert.Equal(1, ClaimCycle.TryClaim(Claim.Normal, time.UtcNow));
        time.TestOffset = default;
        fresh.Hand.Wait(1.1f);
        Assert.NotEqual(Claim.Normal, ClaimCycle.Look(time.UtcNow).Open);
        ((HandClock)fresh.Game.Time).Pass(TimeSpan.FromDays(1));
        Assert.Equal(Claim.Normal, ClaimCycle.Look(time.UtcNow).Open);
    }

    [Fact]
    public void Yesterdays_button_shows_no_film_that_would_pay_nothing()
    {
        Tap("Claim");
        var button = Find("Get more")!;
        ((HandClock)fresh.Game.Time).Pass(TimeSpan.FromHours(14.1));
        fresh.Hand.Tap(button);
        fresh.Hand.Wait(1);
        Assert.Equal((0, true), (films.Shown, Find("Claim") is not null));
    }

    /// <summary>Twice in a breath.</summary>
    void Tap(string word)
    {
        var button = Find(word)!;
        fresh.Hand.Tap(button);
        fresh.Hand.Tap(button);
        fresh.Hand.Wait(3);
    }

    PushButton? Find(string word) => calendar.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == word);

    sealed class Films : IDailyRewardGame, IRewardedVideos
    {
        public bool AreWatched { get; set; } = true;
        public double Hours { get; set; }
        public int Shown { get; private set; }
        public List<string> Told { get; } = [];

        public bool IsFirstSession => false;
        public bool AreThere => true;
        public bool IsRewardAvailable() => true;
        public void ShowRewardVideo(Action<bool> answer, string reason) => Game.Current.Post(() =>
        {
            Shown++;
            ((HandClock)Game.Current.Time).Pass(TimeSpan.FromHours(Hours));
            answer(AreWatched);
        });
        public void TrackClaim(int day, bool isDoubled) => Told.Add($"{day} x{(isDoubled ? 2 : 1)}");
    }
}
