using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;
using Trillium.Tracking;

namespace Trillium.Tests;

public sealed class TrackingTests
{
    readonly Game game = new();
    readonly HandClock clock = new();
    /// <summary>Each event with its values, those for the attribution after a star.</summary>
    readonly List<string> events = [];

    public TrackingTests()
    {
        game.Time = clock;
        game.Register<IAnalytics>(new FirebaseAnalytics(new Notebook(events)));
        game.Register<IAttribution>(new Campaigns(events));
    }

    sealed class Campaigns(List<string> events) : IAttribution
    {
        public string DeviceId => "device";
        public bool Start(string key, string appId) => key.Length > 0;
        public void Log(string name, IReadOnlyDictionary<string, string> parameters) =>
            events.Add("*" + Notebook.Line(name, parameters.Select(each => (each.Key, (object?)each.Value))));
        public void LogAdRevenue(AdFormat format, AdInfo ad) { }
        public event Action<IReadOnlyDictionary<string, string>>? Converted;
        public void Convert(string campaign) => Converted?.Invoke(new Dictionary<string, string> { ["campaign_id"] = campaign });
    }

    sealed class Journey(bool isAccepted, int? count) : IUserJourney
    {
        public void OnLevelEnd(int level, float leastSeconds, Action<bool, int?> answer) => answer(isAccepted, count);
    }

    sealed class Broken : IAnalytics
    {
        public void Log(string name, params (string Key, object? Value)[] parameters) => throw new IOException("no line");
        public void SetUser(string id) => throw new IOException("no line");
        public void SetProperty(string name, string value) => throw new IOException("no line");
        public void SetCrashKey(string key, string value) => throw new IOException("no line");
    }

    sealed class Web(string? answer) : IWeb
    {
        public void Post(string address, string json, string credential, Action<string?> told) => told(null);

        public void Get(string address, Action<string?> told) => told(answer);
    }

    void Earn(double revenue) =>
        TrackingManager.I.ImpressionSuccessEvent(AdFormat.Interstitial, new("unit") { Revenue = revenue, Placement = "WinNext" });

    IEnumerable<string> Reported(string name) => events.Where(each => each.StartsWith(name));

    [Fact]
    public void Fractions_of_what_ads_earn_are_carried_until_they_can_be_reported()
    {
        foreach (var revenue in new[] { 0.000004, 0.0123456, -5, double.NaN, double.PositiveInfinity, 0.0000004 }) Earn(revenue);
        Assert.Equal(
            ["0.00000", "0.01234", "0.00000", "0.00000", "0.00000", "0.00001"],
            Reported("*client_ad_revenue").Select(each => each.Split("af_revenue=")[1]));
        Assert.Equal(0.01235f, new Stored<float>("lifetime_revenue", 0, Fate.Device).Value, 1e-6f);
    }

    [Fact]
    public void Only_the_first_day_is_reported_and_its_threshold_once()
    {
        foreach (var revenue in new[] { 49.9, 0.1, 30 }) Earn(revenue);
        Assert.Equal(["*CustomClientRevenueThresholdReached"], Reported("*Custom"));
        Assert.True(events.FindIndex(each => each.StartsWith("*Custom")) > events.IndexOf("*client_ad_revenue af_currency=USD af_revenue=49.90000"));
        GameData.InstallDate();
        clock.Pass(TimeSpan.FromHours(24) + TimeSpan.FromSeconds(1));
        Earn(1);
        Assert.Equal(3, Reported("*client_ad_revenue").Count());
        Assert.Equal(4, Reported("ad_impression").Count());
        Assert.Contains("param_placement=WinNext", Reported("ad_revenue_sdk").Last());
    }

    [Fact]
    public void Shown_ads_are_reported_with_their_tenth_and_fifteenth()
    {
        for (var i = 0; i < 10; i++) TrackingManager.I.TrackAdsShow(AdFormat.Interstitial);
        for (var i = 0; i < 5; i++) TrackingManager.I.TrackAdsShow(AdFormat.Rewarded);
        TrackingManager.I.TrackAdsShow(AdFormat.Banner);
        Assert.Equal(["ad_view_10", "*ad_views_inters_10", "ad_view_15"], events.Where(each => each.Contains("ad_view")));
        Assert.Equal("ADS_BANNER_SHOW", events[^1]);
    }

    [Fact]
    public void The_attribution_is_told_the_events_that_the_settings_name()
    {
        game.Register<IRemoteConfiguration>(new Settings { ["LimitedEvents"] = "level_end, OutOfBox" });
        TrackingManager.I.InitTracking();
        FirebaseRemoteConfigMgr.Fetch();
        new Hand(game).Wait();
        events.Clear();
        TrackingManager.I.TrackEvent("OutOfBox", ("Level", 7));
        TrackingManager.I.TrackEvent("Continue");
        Assert.Equal(["*OutOfBox Level=7", "OutOfBox Level=7", "Continue"], events);
    }

    [Fact]
    public void Coins_that_are_earned_and_spent_are_noted()
    {
        using var fresh = new FreshGame();
        fresh.Game.Register<IAnalytics>(new Notebook(events));
        Stock.Coins.Change(50, "a gift");
        Assert.True(Stock.Coins.TryTake(20, "a hint"));
        Assert.False(Stock.Coins.TryTake(5000, "a castle"));
        Assert.Equal(
            [
                "earn_virtual_currency level=1 param_coin=1050 virtual_currency_name=coin value=50",
                "spend_virtual_currency level=1 param_coin=1030 virtual_currency_name=coin value=20 item_name=a hint",
            ], events);
    }

    [Theory]
    [InlineData(10, true, 10, "*af_level_achieved af_level=11, *COMPLETE_LEVEL_10")]
    [InlineData(11, true, 11, "*af_level_achieved af_level=12")]
    [InlineData(11, false, 10, "*COMPLETE_LEVEL_10")]
    [InlineData(1000, true, 1000, "*COMPLETE_LEVEL_1000")]
    [InlineData(10, false, null, "")]
    public void Won_levels_are_milestones_when_the_players_journey_counts_them(int level, bool isAccepted, int? count, string expected)
    {
        TrackingManager.I.OnUserCompletedLevel(level);
        Assert.Empty(events);
        game.Register<IUserJourney>(new Journey(isAccepted, count));
        TrackingManager.I.OnUserCompletedLevel(level);
        Assert.Equal(expected, string.Join(", ", events));
    }

    [Fact]
    public void A_log_that_fails_breaks_neither_a_purchase_nor_a_win()
    {
        List<string> faults = [];
        using var listening = Log.Listen(faults.Add, LogLevel.Error);
        game.Register<IAnalytics>(new FirebaseAnalytics(new Broken()));
        TrackingManager.I.TrackSpendVirtualCurrency("coin", 900, "a continue");
        TrackingManager.I.TrackLevelEnd("general", 3, success: true, time: 0, "");
        Assert.Equal(2, faults.Count);
    }

    [Theory]
    [InlineData("""{ "query": "203.0.113.7" }""", "203.0.113.7")]
    [InlineData("""{ "query": "2001:db8::7" }""", "2001:db8::7")]
    [InlineData("""{ "query": 7 }""", "198.51.100.1")]
    [InlineData("<html>Too many requests</html>", "198.51.100.1")]
    [InlineData(null, "198.51.100.1")]
    public void The_public_address_is_noted_only_where_the_settings_name_a_service(string? answer, string expected)
    {
        new Stored<string>("current_ip", "", Fate.Device).Value = "198.51.100.1";
        game.Register<IWeb>(new Web(answer));
        IPDetector.I.RequestIP();
        TrackingManager.I.TrackEvent("before");
        game.Register<IRemoteConfiguration>(new Everything("https://example.org"));
        IPDetector.I.RequestIP();
        TrackingManager.I.TrackEvent("after");
        Assert.Equal(["before", $"after ip={expected}"], events);
    }

    [Fact]
    public void Nobody_is_asked_for_the_address_of_who_wants_no_notes()
    {
        game.Register<IWeb>(new Web("""{ "query": "203.0.113.7" }"""));
        game.Register<IRemoteConfiguration>(new Everything("https://example.org"));
        game.Register<IConsent>(new LocalConsent()).Choose(false);
        IPDetector.I.RequestIP();
        Assert.Equal("", IPDetector.I.Address);
    }

    [Fact]
    public void The_campaign_that_brought_a_player_is_kept_where_the_settings_have_a_key()
    {
        var campaigns = (Campaigns)game.Get<IAttribution>();
        campaigns.Convert("none");
        game.Register<IRemoteConfiguration>(new Everything("key"));
        game.Register(new DataFolder(Path.GetTempPath()));
        game.Register<ICloud>(new LocalCloud());
        TrackingManager.I.InitTracking();
        FirebaseRemoteConfigMgr.Fetch();
        new Hand(game).Wait(0.2f);
        events.Clear();
        campaigns.Convert("");
        campaigns.Convert("spring");
        Assert.Equal(["campaign_id = spring", "install_from_campaign campaign_id=spring appsflyer_id=device"], events);
        Assert.Equal("spring", new Stored<string>("InstallFromCampaignID", "", Fate.Device).Value);
    }

    /// <summary>Settings in which every key says the same.</summary>
    sealed class Everything(string value) : IRemoteConfiguration
    {
        public void Fetch(Action<bool> fetched) => Game.Current.Post(() => fetched(true));
        public string? Get(string key) => value;
    }
}
