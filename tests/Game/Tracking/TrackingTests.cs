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
    readonly ManualClock clock = new();
    /// <summary>Tracked events with their parameters, and properties. Events sent to the attribution service begin with an asterisk.</summary>
    readonly List<string> events = [];

    public TrackingTests()
    {
        game.Time = clock;
        game.Register<IAnalytics>(new FirebaseAnalytics(new RecordingAnalytics(events)));
        game.Register<IAttribution>(new FakeAttribution(events));
    }

    sealed class FakeAttribution(List<string> events) : IAttribution
    {
        public string DeviceId => "device";
        public bool Start(string key, string appId) => key.Length > 0;
        public void Log(string name, IReadOnlyDictionary<string, string> parameters) =>
            events.Add("*" + RecordingAnalytics.Format(name, parameters.Select(each => (each.Key, (object?)each.Value))));
        public void LogAdRevenue(AdFormat format, AdInfo ad) { }
        public event Action<IReadOnlyDictionary<string, string>>? CampaignDetermined;
        public void ReportCampaign(string campaign) => CampaignDetermined?.Invoke(new Dictionary<string, string> { ["campaign_id"] = campaign });
    }

    sealed class FakeUserJourney(bool isAccepted, int? winCount) : IUserJourney
    {
        public void OnLevelEnd(int level, float minSeconds, Action<bool, int?> callback) => callback(isAccepted, winCount);
    }

    sealed class FailingAnalytics : IAnalytics
    {
        public void Log(string name, params (string Key, object? Value)[] parameters) => throw new IOException("no line");
        public void SetUser(string id) => throw new IOException("no line");
        public void SetUserProperty(string name, string value) => throw new IOException("no line");
        public void SetCrashInfo(string key, string value) => throw new IOException("no line");
    }

    sealed class FakeWeb(string? response, Action? beforeResponse = null) : IWebClient
    {
        public void Post(string address, string json, string credential, Action<string?> callback) => callback(null);

        public void Get(string address, Action<string?> callback)
        {
            beforeResponse?.Invoke();
            callback(response);
        }
    }

    void TrackAdRevenue(double revenue) =>
        TrackingManager.I.ImpressionSuccessEvent(AdFormat.Interstitial, new("unit") { Revenue = revenue, Placement = "WinNext" });

    IEnumerable<string> GetEvents(string prefix) => events.Where(each => each.StartsWith(prefix));

    [Fact]
    public void Fractions_of_ad_revenue_are_added_up_until_they_can_be_reported()
    {
        foreach (var revenue in new[] { 0.000004, 0.0123456, -5, double.NaN, double.PositiveInfinity, 0.0000004 }) TrackAdRevenue(revenue);
        Assert.Equal(
            ["0.00000", "0.01234", "0.00000", "0.00000", "0.00000", "0.00001"],
            GetEvents("*client_ad_revenue").Select(each => each.Split("af_revenue=")[1]));
        Assert.Equal(0.01235f, new Stored<float>("lifetime_revenue", 0, StorageScope.Device).Value, 1e-6f);
    }

    [Fact]
    public void Client_ad_revenue_is_sent_to_attribution_only_on_the_first_day_and_its_threshold_is_reported_once()
    {
        foreach (var revenue in new[] { 49.9, 0.1, 30 }) TrackAdRevenue(revenue);
        Assert.Equal(["*CustomClientRevenueThresholdReached"], GetEvents("*Custom"));
        Assert.True(events.FindIndex(each => each.StartsWith("*Custom")) > events.IndexOf("*client_ad_revenue af_currency=USD af_revenue=49.90000"));
        GameData.InstallDate();
        clock.Advance(TimeSpan.FromHours(24) + TimeSpan.FromSeconds(1));
        TrackAdRevenue(1);
        Assert.Equal(3, GetEvents("*client_ad_revenue").Count());
        Assert.Equal(4, GetEvents("ad_impression").Count());
        Assert.Contains("param_placement=WinNext", GetEvents("ad_revenue_sdk").Last());
    }

    [Fact]
    public void Tenth_and_fifteenth_ad_are_reported_as_milestones()
    {
        for (var i = 0; i < 10; i++) TrackingManager.I.TrackAdsShow(AdFormat.Interstitial);
        for (var i = 0; i < 5; i++) TrackingManager.I.TrackAdsShow(AdFormat.Rewarded);
        TrackingManager.I.TrackAdsShow(AdFormat.Banner);
        Assert.Equal(["ad_view_10", "*ad_views_inters_10", "ad_view_15"], events.Where(each => each.Contains("ad_view")));
        Assert.Equal("ADS_BANNER_SHOW", events[^1]);
    }

    [Fact]
    public void Events_listed_in_the_settings_are_also_sent_to_attribution()
    {
        game.Register<IRemoteConfiguration>(new Settings { ["LimitedEvents"] = "level_end, OutOfBox" });
        TrackingManager.I.InitTracking();
        FirebaseRemoteConfigMgr.Fetch();
        new InputSimulator(game).Wait();
        events.Clear();
        TrackingManager.I.TrackEvent("OutOfBox", ("Level", 7));
        TrackingManager.I.TrackEvent("Continue");
        Assert.Equal(["*OutOfBox Level=7", "OutOfBox Level=7", "Continue"], events);
    }

    [Fact]
    public void Earned_and_spent_coins_are_tracked()
    {
        using var fresh = new FreshGame();
        fresh.Game.Register<IAnalytics>(new RecordingAnalytics(events));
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
    public void User_journey_decides_which_wins_and_milestones_are_reported(int level, bool isAccepted, int? winCount, string expected)
    {
        TrackingManager.I.OnUserCompletedLevel(level);
        Assert.Empty(events);
        game.Register<IUserJourney>(new FakeUserJourney(isAccepted, winCount));
        TrackingManager.I.OnUserCompletedLevel(level);
        Assert.Equal(expected, string.Join(", ", events));
    }

    [Fact]
    public void Exceptions_of_the_analytics_service_are_logged_and_not_thrown()
    {
        List<string> errors = [];
        using var logSubscription = Log.Capture(errors.Add, LogLevel.Error);
        game.Register<IAnalytics>(new FirebaseAnalytics(new FailingAnalytics()));
        TrackingManager.I.TrackSpendVirtualCurrency("coin", 900, "a continue");
        TrackingManager.I.TrackLevelEnd("general", 3, success: true, seconds: 0, "");
        Assert.Equal(2, errors.Count);
    }

    [Theory]
    [InlineData("""{ "query": "203.0.113.7" }""", "203.0.113.7")]
    [InlineData("""{ "query": "2001:db8::7" }""", "2001:db8::7")]
    [InlineData("""{ "query": 7 }""", "198.51.100.1")]
    [InlineData("<html>Too many requests</html>", "198.51.100.1")]
    [InlineData(null, "198.51.100.1")]
    public void Public_IP_address_is_tracked_only_if_a_service_is_configured(string? response, string expected)
    {
        new Stored<string>("current_ip", "", StorageScope.Device).Value = "198.51.100.1";
        game.Register<IWebClient>(new FakeWeb(response));
        IPDetector.I.RequestIP();
        TrackingManager.I.TrackEvent("before");
        game.Register<IRemoteConfiguration>(new UniformSettings("https://example.org"));
        IPDetector.I.RequestIP();
        TrackingManager.I.TrackEvent("after");
        Assert.Equal(["before", $"after ip={expected}"], events);
    }

    [Fact]
    public void Public_IP_address_is_deleted_and_not_requested_again_after_consent_was_refused()
    {
        game.Register<IWebClient>(new FakeWeb("""{ "query": "203.0.113.7" }"""));
        game.Register<IRemoteConfiguration>(new UniformSettings("https://example.org"));
        IPDetector.I.RequestIP();
        game.Register<IConsent>(new LocalConsent()).Choose(false);
        IPDetector.I.RequestIP();
        Assert.Equal(("", false), (IPDetector.I.Address, new Stored<string>("current_ip", "", StorageScope.Device).Exists));
    }

    [Fact]
    public void Public_IP_address_is_not_stored_if_consent_is_refused_during_the_request()
    {
        var consent = game.Register<IConsent>(new LocalConsent());
        consent.Choose(true);
        game.Register<IWebClient>(new FakeWeb("""{ "query": "203.0.113.7" }""", beforeResponse: () => consent.Choose(false)));
        game.Register<IRemoteConfiguration>(new UniformSettings("https://example.org"));
        IPDetector.I.RequestIP();
        Assert.Equal(("", false), (IPDetector.I.Address, new Stored<string>("current_ip", "", StorageScope.Device).Exists));
    }

    [Fact]
    public void Install_campaign_is_stored_after_the_attribution_service_has_started()
    {
        var attribution = (FakeAttribution)game.Get<IAttribution>();
        attribution.ReportCampaign("none");
        game.Register<IRemoteConfiguration>(new UniformSettings("key"));
        game.Register(new DataFolder(Path.GetTempPath()));
        game.Register<ICloud>(new LocalCloud());
        TrackingManager.I.InitTracking();
        FirebaseRemoteConfigMgr.Fetch();
        new InputSimulator(game).Wait(0.2f);
        events.Clear();
        attribution.ReportCampaign("");
        attribution.ReportCampaign("spring");
        Assert.Equal(["campaign_id = spring", "install_from_campaign campaign_id=spring appsflyer_id=device"], events);
        Assert.Equal("spring", new Stored<string>("InstallFromCampaignID", "", StorageScope.Device).Value);
    }

    /// <summary>Settings that return the same value for every key.</summary>
    sealed class UniformSettings(string value) : IRemoteConfiguration
    {
        public void Fetch(Action<bool> onFetched) => Game.Current.Post(() => onFetched(true));
        public string? Get(string key) => value;
    }
}
