using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Shop;
using Trillium.SpecialWeek;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class RemoteConfigurationTests : IDisposable
{
    readonly Game game = new();
    readonly TemporaryFolder folder = new();
    readonly List<string> logLines = [];
    readonly IDisposable logSubscription;

    public RemoteConfigurationTests()
    {
        logSubscription = Log.Capture(logLines.Add);
        game.Register<IRemoteConfiguration>(new ConfigurationFile(folder.GetPath("settings")));
    }

    public void Dispose()
    {
        logSubscription.Dispose();
        folder.Dispose();
    }

    void WriteAndFetch(string content)
    {
        File.WriteAllText(folder.GetPath("settings"), content);
        FirebaseRemoteConfigMgr.Fetch();
        new InputSimulator(game).Wait();
    }

    [Theory]
    [InlineData("")]
    [InlineData("{")]
    [InlineData("[1, 2]")]
    [InlineData("{}")]
    [InlineData("""{ "CoinToContinue": -5, "LevelStartShowInter": "many", "TimeBetween2IntersGeneral": 1e99, "EnableSplashAd": "perhaps" }""")]
    [InlineData("""{ "CoinToContinue": 5, "LevelStartShowInter": "\ud800" }""")]
    [InlineData("""{ "CoinToContinue": null, "LevelStartShowInter": {}, "TimeBetween2IntersGeneral": "NaN", "EnableSplashAd": 7 }""")]
    public void Fetch_ends_with_default_values_if_the_file_is_invalid(string content)
    {
        var callbackCount = 0;
        FirebaseRemoteConfigMgr.OnFetchedData += () => throw new InvalidOperationException("one that breaks");
        FirebaseRemoteConfigMgr.OnFetchedData += () => callbackCount++;
        Assert.False(FirebaseRemoteConfigMgr.IsFinished);
        WriteAndFetch(content);
        Assert.True(FirebaseRemoteConfigMgr.IsFinished);
        FirebaseRemoteConfigMgr.OnFetchedData += () => callbackCount++;
        Assert.Equal(2, callbackCount);
        Assert.Equal((900, 10, 30f, true), (FirebaseRemoteConfigMgr.ContinuePrice, FirebaseRemoteConfigMgr.LevelStartShowInter,
            FirebaseRemoteConfigMgr.MinSecondsBetweenInterstitials, FirebaseRemoteConfigMgr.EnableSplashAd));
    }

    [Theory]
    [InlineData("CloudAddress", "localhost:5200", true)]
    [InlineData("CloudAddress", "http://192.0.2.2:5200", false)]
    [InlineData("LevelCollection", "/home/anna/levels-2.datgz", true)]
    [InlineData("SpecialWeek", """{ "file": "/home/anna/midsummer.zip" }""", true)]
    [InlineData("SpecialWeek", """{ "file": "https://example.com/midsummer.zip" }""", false)]
    [InlineData("SpecialWeek", """{ "special_week": "easter" }""", false)]
    public void Settings_that_lead_to_this_computer_are_logged_before_packing(string key, string value, bool isLocal)
    {
        game.Register<IRemoteConfiguration>(new Settings { [key] = value });
        SettingsVerb.WarnLocal();
        Assert.Equal(isLocal, logLines.Count == 1);
    }

    [Fact]
    public void Invalid_setting_is_logged_once()
    {
        using var fresh = new FreshGame();
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["HasAds"] = "off", ["ThingsPerDay"] = "three", ["PiggyCapacity"] = "0",
            ["SpecialWeek"] = """{ "special_week": "eastre", "start_date": "4/1/2026" }""", ["EventOffer"] = "soon,easter",
        });
        GameData.SetLevel(20);
        fresh.Input.Wait();
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal((true, 1, 6000),
                (FirebaseRemoteConfigMgr.HasAds, FirebaseRemoteConfigMgr.FreeProductsPerDay, FirebaseRemoteConfigMgr.PiggyCapacity));
            _ = (SpecialWeekManager.I.MasterData, EventOffer.Current);
        }
        foreach (var setting in new[] { "HasAds", "ThingsPerDay", "PiggyCapacity", "eastre", "EventOffer" })
            Assert.Single(logLines, line => line.Contains(setting));
    }

    /// <summary>All mistakes are logged at the start, although many settings are read much later.</summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("""{ "GameEvent": { "events": [ { "key": "StarRace", "type": "tournamentV2" } ] } }""")]
    [InlineData("""{ "CoinToContinu": 5 }""", "unknown setting CoinToContinu")]
    [InlineData("""{ "coinToContinue": "many" }""", "CoinToContinue: \"many\"")]
    [InlineData("""{ "CoinToContinue": 1.000 }""", "CoinToContinue: \"1.000\" is not a whole number")]
    [InlineData("{\n\"HasAds\": false\n\"PiggyBanner\": false }", "line 3")]
    [InlineData("""{ "HasAds": false "PiggyBanner": false }""", "comma is missing")]
    [InlineData("""{ "GameEvent": { "events": [{} {}] } }""", "comma is missing")]
    [InlineData("""{ "HasAds": false } { "PiggyBanner": false }""", "One pair of braces")]
    [InlineData("""{ { "HasAds": false } }""", "One pair of braces")]
    [InlineData(""" "HasAds": false """, "One pair of braces")]
    [InlineData("""{ "GameEvent": { "events": [{} }, "HasAds": false }""", "each [ a ]")]
    [InlineData("""{ "GameEvent": { "events": [{}] """, "each [ a ]")]
    [InlineData("""{ "HasAds": no }""", "Only numbers")]
    [InlineData("{ \"HasAds\": flase,\n\"PiggyBanner\": false }", "line 1: 'flase' is an invalid JSON literal")]
    [InlineData("""{ "SummerWeeks": { "startDate": 2027-06-01 } }""", "Only numbers")]
    [InlineData("""{ "LatestVersion": '1.2' }""", "straight quotation marks")]
    [InlineData("{\n<<<<<<< Updated upstream\n\"HasAds\": false }", "an update have changed")]
    [InlineData("{ \n“HasAds”: false }", "straight quotation marks")]
    [InlineData("""{ "LevelCollection": "C:\Users\levels.datgz" }""", "write / instead of")]
    [InlineData("""{ "LevelCollection": "c:\users\levels.datgz" }""", "write / instead of")]
    [InlineData("""{ "SummerWeeks": { "enable": true } }""", "GameEvent lists no event with this key")]
    [InlineData("""{ "StarRace": { "startDate": "2027-06-05" } }""", "\"enable\" is missing", "copy all of it")]
    [InlineData("""{ "StarRace": { "enable": true, "startDate": "2027-06-05", "loop": { "type": "day", "value": 7 } } }""", "\"delay\": 0 }", "copy all of it")]
    [InlineData("""{ "CommunityPage": "example.com" }""", "\"example.com\" is no web address")]
    [InlineData("""{ "CommunityPage": "mailto:club@example.com" }""")]
    [InlineData("""{ "EventOffer": "12/31/2036,estaer" }""", "winter or easter")]
    [InlineData("""{ "SpecialWeek": { "special_week": "easter", "start_date": "6/19/2027", "days": "ten" } }""", "days must be a whole number")]
    [InlineData("""{ "SpecialWeek": { "special_week": "easter", "start_date": "6/19/2027", "day": 3 } }""", "\"day\"")]
    [InlineData("""{ "SpecialWeek": { "special_week": "own", "start_date": "6/19/2027", "file": "own.zip" } }""", "absolute path")]
    [InlineData("""{ "SpecialWeek": { "special_week": "easter", "start_date": "6/19/2027", "file": "own.zip" } }""", "Ignored \"file\"", "absolute path")]
    [InlineData("""{ "ForceUpdate": 1 }""", "ForceUpdate does nothing without LatestVersion and StorePage")]
    [InlineData("""{ "ForceUpdate": 0, "LatestVersion": "2", "StorePage": "https://example.com" }""", "\"2\" is no version", "without ForceUpdate")]
    [InlineData("""{ "LoseStreak": { "level": { "from5": { "streek": [2, 1] } } } }""", "level 5 has no \"streak\"")]
    [InlineData("""{ "WinStreak": { "levels": {} } }""", "it can contain level")]
    [InlineData("""{ "WinStreak": { "level": { "frm5": { "streak": [2, 1] }, "from9": [2, 1] } } }""", "\"frm5\" must be", "\"from9\" must be")]
    [InlineData("""{ "HasAds": false, "HasAds": true }""", "\"HasAds\" is more than once in")]
    [InlineData("""{ "MiniGame": "12|4|50" }""", "like \"12|4|50|0\"")]
    [InlineData("""{ "AudioAdSettings": { "enabled": true } }""", "it can contain enable")]
    [InlineData("""{ "InAppPurchaseValues": { "ProductValues": [{ "ProductId": "Pack1" }] } }""", "\"Pack1\"")]
    [InlineData("""{ "BundleLocation": { "Audiences": [{ "AudienceType": "Purchaser", "More": ["packcoin1x"] }] } }""", "\"packcoin1x\"")]
    [InlineData("""{ "BundleLocation": { "Audiences": [{ "AudienceType": "Buyer" }] } }""", "NonPurchaser, Purchaser")]
    [InlineData("""{ "SupportAddress": "me" }""", "\"me\" is no email address", "without FakeRating")]
    public void Mistake_in_the_settings_of_a_player_is_explained_in_the_log(string content, params string[] expectedLines)
    {
        using var fresh = new FreshGame();
        var file = fresh.Game.Get<DataFolder>().GetPath("configuration.json");
        File.WriteAllText(file, content);
        // At the start, the game first reads only the address of the cloud.
        new ConfigurationFile(file).Load();
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait(1);
        var lines = logLines.Where(line => !line.StartsWith("Load Config")).ToList();
        Assert.Equal(expectedLines.Length, lines.Count);
        Assert.All(expectedLines.Zip(lines), pair => Assert.Contains(pair.First, pair.Second));
    }

    [Theory]
    [InlineData("player/configuration.json")]
    [InlineData("player/configuration.json.txt", "configuration.json.txt")]
    [InlineData("configuration.json", "configuration.json")]
    [InlineData("player-Anna/configuration.json", "player-Anna/configuration.json")]
    public void Misplaced_settings_are_named_in_the_log(string file, params string[] expectedFiles)
    {
        foreach (var player in new[] { "player", "player-Anna" }) Directory.CreateDirectory(folder.GetPath(player));
        File.WriteAllText(folder.GetPath(file), "{}");
        new ConfigurationFile(folder.GetPath("player/configuration.json")).Load();
        Assert.Equal(expectedFiles.Length, logLines.Count);
        Assert.All(expectedFiles, expected => Assert.Contains($"{expected}: the game reads", logLines[0]));
    }

    [Fact]
    public void Settings_beside_the_program_instead_of_in_its_assets_are_named_in_the_log()
    {
        // Tests that run at the same time read configuration.json.
        var file = Path.Combine(AppContext.BaseDirectory, "misplaced.json");
        File.WriteAllText(file, "{}");
        new ConfigurationFile(Path.Combine(Content.Folder, "misplaced.json")).Load();
        File.Delete(file);
        Assert.Contains($"{file}: the game reads assets/misplaced.json", Assert.Single(logLines));
    }

    [Theory]
    [InlineData("""{ "campaign_id": "fair", "LevelStartShowInter": 5, "CoinToContinue": 1 }""", 5, "fair")]
    [InlineData("""{ "campaign_id": """, 20, null)]
    [InlineData(null, 20, null)]
    public void Campaign_can_change_only_certain_settings(string? content, int expectedLevel, string? expectedCampaign)
    {
        if (content is not null) File.WriteAllText(folder.GetPath("campaign"), content);
        var file = new CampaignFile(folder.GetPath("campaign"));
        game.Register<IRemoteConfiguration>(new ConfigurationFile(folder.GetPath("settings")) { CampaignFile = file });
        WriteAndFetch("""{ "LevelStartShowInter": 20 }""");
        Assert.Equal((expectedLevel, 900), (FirebaseRemoteConfigMgr.LevelStartShowInter, FirebaseRemoteConfigMgr.ContinuePrice));
        Assert.Equal(expectedCampaign, file.Values.GetValueOrDefault("campaign_id"));
    }

    [Fact]
    public void Oversized_campaign_file_is_ignored()
    {
        File.WriteAllText(folder.GetPath("campaign"), $$"""{ "campaign_id": "{{new string('x', 100_000)}}" }""");
        Assert.Empty(new CampaignFile(folder.GetPath("campaign")).Values);
    }

    [Theory]
    [InlineData("https://shop/trillium", "1.3", true)]
    [InlineData("https://shop/trillium", "1.2", false)]
    [InlineData("https://shop/trillium", "new", false)]
    [InlineData("", "1.3", false)]
    public void Store_page_reports_a_newer_version(string address, string latestVersion, bool isUpdateExpected)
    {
        bool? hasUpdate = null;
        var storePage = new WebStorePage(new(1, 2));
        storePage.CheckForUpdate(result => hasUpdate = result);
        new InputSimulator(game).Wait();
        Assert.Null(hasUpdate);
        WriteAndFetch($$"""{ "StorePage": "{{address}}", "LatestVersion": "{{latestVersion}}" }""");
        new InputSimulator(game).Wait();
        Assert.Equal((address.Length > 0, isUpdateExpected), (storePage.IsAvailable, hasUpdate));
    }

    [Fact]
    public void Valid_values_apply_after_the_fetch()
    {
        WriteAndFetch("""
            {
              // Notes are welcome.
              "CoinToContinue": 500, "LevelStartShowInter": "7", "ShowInterPlay": true, "WinStreak": { "3": 1 }, "LoseStreak": null,
              "LevelDependentEvents": "[ 10, x, 0, 25, , 10 ]",
            }
            """);
        Assert.Equal((500, 7, 7, true, """{"3":1}"""), (FirebaseRemoteConfigMgr.ContinuePrice, FirebaseRemoteConfigMgr.LevelStartShowInter,
            FirebaseRemoteConfigMgr.LevelStartShowSplashAd, FirebaseRemoteConfigMgr.HasInterstitialBeforeLevel, FirebaseRemoteConfigMgr.WinStreak));
        Assert.Equal("", FirebaseRemoteConfigMgr.LoseStreak);
        Assert.Equal([10, 25, 10], FirebaseRemoteConfigMgr.GetMileStoneLevels);
        Assert.Equal(2, logLines.Count);
    }

    [Fact]
    public void Comments_trailing_commas_and_numbers_as_flags_are_accepted()
    {
        WriteAndFetch("""
            {
              "HasAds": 0, "ShowInterPlay": 1,
              "WinStreak": { /* from here on */ "level": { "from5": { "streak": [1, 3,] }, }, },
              "AudioAdSettings": { "enable": 1, "start_level": 3, "pacing": 9 }, // loud
            }
            """);
        Assert.Equal((false, true), (FirebaseRemoteConfigMgr.HasAds, FirebaseRemoteConfigMgr.HasInterstitialBeforeLevel));
        Assert.Equal(3, Streak.Parse(FirebaseRemoteConfigMgr.WinStreak).GetKindCountChange(level: 6, countInARow: 1));
        Assert.Equal(new(true, 3, 9), AudioAdSettings.Current);
    }

    [Theory]
    [InlineData("2024-03-01", "2024-03-01T00:00:00")]
    [InlineData("2024-03-01 15:30", "2024-03-01T15:30:00")]
    [InlineData("2024-03-01 15:30:00", "2024-03-01T15:30:00")]
    [InlineData("2024-03-01 12:30:00", "2024-03-01T12:30:00")]
    [InlineData("01.03.2024", "0001-01-01T00:00:00")]
    [InlineData(null, "0001-01-01T00:00:00")]
    public void Dates_are_read_with_or_without_a_time(string? text, string expected) =>
        Assert.Equal(DateTime.Parse(expected), ConfigLoader.ConvertDateTime(text, default));

    [Theory]
    [InlineData(" ", -1)]
    [InlineData("null", -1)]
    [InlineData("{", -1)]
    [InlineData("""{ "size": "large" }""", -1)]
    [InlineData("""{ "size": 4 }""", 4)]
    public void Invalid_JSON_setting_is_logged_and_replaced_by_its_default_as_a_whole(string json, int expected)
    {
        var log = new List<string>();
        using var _ = Log.Capture(log.Add);
        Assert.Equal(expected, ConfigLoader.Load(json, "Board", -1, node => node["size"]!.GetValue<int>()));
        Assert.All(log, line => Assert.Contains("setting Board", line));
    }
}
