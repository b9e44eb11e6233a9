using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class DailyRewardTests : IDisposable
{
    /// <summary>Number of coins in the reward of the second day, on which all tests start.</summary>
    const int TodaysCoins = 50;

    readonly FreshGame fresh = new();
    readonly FakeVideos videos = new();
    readonly GameState calendar;

    public DailyRewardTests()
    {
        fresh.Game.Register<IDailyRewardHost>(videos);
        fresh.Game.Register<IRewardedVideos>(videos);
        StateManager.I.ShowFirst("Home", callsOnEnter: false);
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait();
        // Claim the reward of the first day. The tests need the second day, because its reward can be doubled for a video.
        ClaimStreak.TryClaim(Claim.Normal, Ports.TimeServerManager.I.UtcNow.AddDays(-1));
        calendar = StateManager.I.LoadPopup(DailyRewardFeature.PopUpName)!;
        fresh.Input.Wait(1);
    }

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void Cancelled_video_pays_nothing_and_the_reward_can_still_be_claimed()
    {
        videos.AreCompleted = false;
        TapTwice("Claim x2");
        Assert.Equal((1000, true), (Stock.Coins.Count, FindButton("Claim")!.Interactable));
        TapTwice("Claim");
        Assert.Equal(1000 + TodaysCoins, Stock.Coins.Count);
    }

    [Fact]
    public void Calendar_closes_after_the_second_claim_of_a_day()
    {
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(1);
        Assert.Equal((true, "Claim"), (calendar.IsAlive, GetButtonText()));
        TapTwice("Claim x2");
        // A second reward can be claimed with a video, but the home button already counts down to the next day.
        Assert.Equal("14:00:00", GetButtonText());
        Assert.Equal((1000 + 2 * TodaysCoins, false), (Stock.Coins.Count, FindButton("Claim") is not null));
        TapTwice("Get more");
        Assert.Equal((1000 + 3 * TodaysCoins, false), (Stock.Coins.Count, FindButton("Get more") is not null));
        fresh.Input.Wait(1);
        Assert.False(calendar.IsAlive);
        Assert.Equal(["2 x2", "2 x1"], videos.TrackedClaims);

        static string GetButtonText() => Features.I.Get<DailyRewardFeature>().Button.Text();
    }

    [Fact]
    public void Bubble_stays_in_place_while_it_closes_because_the_calendar_has_changed()
    {
        fresh.Input.Tap(FindButton("Claim")!);
        Assert.True(fresh.Input.WaitUntil(() => calendar.Find<Tooltip>() is not null, timeoutSeconds: 2));
        var bubble = calendar.Find<Tooltip>()!;
        var position = bubble.Position;
        Assert.True(fresh.Input.WaitUntil(() => !bubble.IsAlive, timeoutSeconds: 2));
        Assert.Equal(position, bubble.Position);
    }

    [Fact]
    public void Video_that_ends_after_midnight_counts_for_the_day_on_which_it_started()
    {
        videos.DurationHours = 14.1;
        TapTwice("Claim x2");
        Assert.Equal((1000 + 2 * TodaysCoins, 3), (Stock.Coins.Count, ClaimStreak.GetToday(Ports.TimeServerManager.I.UtcNow).Day));
    }

    [Fact]
    public void Claim_made_with_a_clock_days_ahead_does_not_block_the_next_days_reward()
    {
        var now = Ports.TimeServerManager.I.UtcNow;
        ClaimStreak.TryClaim(Claim.Normal, now.AddDays(5));
        fresh.Input.Wait(1.1f);
        Assert.Equal(Claim.Normal, ClaimStreak.GetToday(now.AddDays(1)).Claimable);
    }

    [Fact]
    public void Claim_made_with_a_wrong_clock_counts_for_today_once_the_clock_is_correct()
    {
        var time = TimeServerManager.I;
        time.TestOffset = TimeSpan.FromDays(10);
        Assert.Equal(1, ClaimStreak.TryClaim(Claim.Normal, time.UtcNow));
        time.TestOffset = default;
        fresh.Input.Wait(1.1f);
        Assert.NotEqual(Claim.Normal, ClaimStreak.GetToday(time.UtcNow).Claimable);
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(Claim.Normal, ClaimStreak.GetToday(time.UtcNow).Claimable);
    }

    [Fact]
    public void Video_button_pressed_after_midnight_offers_the_new_reward_instead_of_a_video()
    {
        TapTwice("Claim");
        var button = FindButton("Get more")!;
        fresh.Clock.Advance(TimeSpan.FromHours(14.1));
        fresh.Input.Tap(button);
        fresh.Input.Wait(1);
        Assert.Equal((0, true), (videos.ShownCount, FindButton("Claim") is not null));
    }

    [Fact]
    public void Calendar_stays_open_if_a_new_day_begins_during_the_last_video()
    {
        TapTwice("Claim");
        videos.DurationHours = 14.1;
        TapTwice("Get more");
        fresh.Input.Wait(3);
        Assert.Equal((true, true), (calendar.IsAlive, FindButton("Claim") is not null));
    }

    /// <summary>Somebody who links a new computer has claimed rewards before, and would lose the streak.</summary>
    [Fact]
    public void First_session_hides_the_reward_only_from_players_who_have_never_claimed_one()
    {
        videos.IsFirstSession = true;
        var button = Features.I.Get<DailyRewardFeature>().Button;
        Assert.True(button.IsShown());
        DailyRewardFeature.Clear();
        Assert.False(button.IsShown());
    }

    [Fact]
    public void Claim_pressed_after_a_missed_day_shows_the_changed_reward_first()
    {
        var button = FindButton("Claim")!;
        fresh.Clock.Advance(TimeSpan.FromDays(2));
        fresh.Input.Tap(button);
        fresh.Input.Wait(1);
        Assert.Equal((1000, true), (Stock.Coins.Count, calendar.Find<TodayCard>()!.FindAll<Label>().Any(label => label.Text == "Day 1")));
        TapTwice("Claim");
        Assert.Equal((1000 + 50, 1), (Stock.Coins.Count, ClaimStreak.GetToday(TimeServerManager.I.UtcNow).Day));
    }

    [Fact]
    public void Days_of_a_very_long_streak_fit_into_their_cells()
    {
        DailyRewardFeature.SetStreakDay(1003);
        fresh.Input.Wait(2);
        var cells = calendar.FindAll<DayCell>().ToArray();
        Assert.Equal(["Day 1,002", "Day 1,004", "Day 1,005", "Day 1,006", "Day 1,007", "Day 1,008"], cells.Select(cell => cell.Name));
        Assert.All(cells, cell =>
        {
            var label = cell.Find<Label>()!;
            Assert.True((label.ShrinksToFit ? label.Area.Width : label.Layout.Size.X) < cell.Width, $"{cell.Name} is too wide");
        });
    }

    /// <summary>Taps a button of the calendar twice. The second tap must have no effect.</summary>
    void TapTwice(string text)
    {
        var button = FindButton(text)!;
        fresh.Input.Tap(button);
        fresh.Input.Tap(button);
        fresh.Input.Wait(3);
    }

    PushButton? FindButton(string text) => calendar.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == text);

    sealed class FakeVideos : IDailyRewardHost, IRewardedVideos
    {
        public bool AreCompleted { get; set; } = true;
        public double DurationHours { get; set; }
        public int ShownCount { get; private set; }
        public List<string> TrackedClaims { get; } = [];

        public bool IsFirstSession { get; set; }
        public bool IsSupported => true;
        public bool IsRewardAvailable() => true;
        public void ShowRewardVideo(Action<bool> callback, string reason) => Game.Current.Post(() =>
        {
            ShownCount++;
            ((ManualClock)Game.Current.Time).Advance(TimeSpan.FromHours(DurationHours));
            callback(AreCompleted);
        });
        public void TrackClaim(int day, bool isDoubled) => TrackedClaims.Add($"{day} x{(isDoubled ? 2 : 1)}");
    }
}
