using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using static Trillium.Events.RewardState;

namespace Trillium.Tests;

/// <summary>Tests the mission pass: a road of checkpoints with gifts, which players reach by winning levels.</summary>
public sealed class MissionPassTests : IDisposable
{
    const int RequiredLevel = 12;

    readonly TemporaryFolder folder = new();
    readonly ManualClock clock = new() { UtcNow = new(2024, 5, 1) };
    readonly Settings settings = new()
    {
        ["GameEvent"] = """{ "events": [ { "key": "pass", "type": "missionpass" } ] }""",
        ["pass"] = CreateMonth("C,1", "C,10"),
    };
    Session session;
    MissionPassGameEvent pass = null!;

    public MissionPassTests() => session = Start();

    public void Dispose()
    {
        Storage.I.Save();
        folder.Dispose();
    }

    /// <summary>Returns settings with checkpoints after 0, 2, 3 and 4 won levels. Each win is two steps. Later checkpoints append more zeros to the
    /// given amounts.</summary>
    static string CreateMonth(string freeGift, string passGift) => $$"""
        { "enable": true, "startDate": "2024-05-01", "loop": { "type": "month", "value": 1, "delay": 0 }, "levelRequired": {{RequiredLevel}},
          "checkpoints": [
            { "checkpoint": { "missions": ["L,0"], "free": ["{{freeGift}}"], "vip": ["{{passGift}}"] } },
            { "checkpoint": { "missions": ["L,4"], "free": ["{{freeGift}}00"], "vip": ["{{passGift}}00"] } },
            { "checkpoint": { "missions": ["L,2"], "vip": ["{{passGift}}000"] } },
            { "checkpoint": { "missions": ["L,2"], "free": ["{{freeGift}}0000"], "vip": ["{{passGift}}0000"] } } ] }
        """;

    Session Start()
    {
        session = new(folder.GetPath("store"), clock, settings, feature: () => pass = new()) { Level = RequiredLevel };
        return session;
    }

    void Restart()
    {
        Storage.I.Save();
        Start();
    }

    void Win(int levels)
    {
        for (; levels > 0; levels--) session.Win();
    }

    int GainedCoins => session.Coins - 1000;

    static int PendingCoins => PendingRewards.Packs.Sum(pack => pack.Rewards.Sum(reward => reward.Amount));

    int BadgeCount => pass.Button.BadgeCount();

    /// <summary>Returns the states of the free gifts, or of the gifts that require the pass.</summary>
    RewardState[] GetGiftStates(bool isVip) => [.. Enumerable.Range(0, 4).Select(i => pass.State.GetState(new(i, isVip)))];

    /// <summary>Claims all gifts that are ready. Returns the coins gained since the start of the test.</summary>
    int ClaimAll()
    {
        foreach (var gift in pass.State.ClaimableGifts.ToArray()) pass.Claim(gift);
        return GainedCoins;
    }

    [Fact]
    public void Won_levels_unlock_gifts_and_each_is_paid_once()
    {
        Assert.Equal([ReadyToClaim, Ahead, None, Ahead], GetGiftStates(isVip: false));
        Assert.Equal([Locked, Ahead, Ahead, Ahead], GetGiftStates(isVip: true));
        Features.I.OnLevelStart(RequiredLevel);
        Features.I.OnLevelEnd(new(RequiredLevel, LevelOutcome.Lost, 0));
        session.Level = RequiredLevel - 1;
        Assert.False(pass.Button.IsShown());
        Win(1);
        session.Level = RequiredLevel;
        Assert.True(pass.Button.IsShown());
        Win(1);
        Assert.Equal((new(1, 2, 4), 2), (pass.State.Position, pass.LevelGains.Single().NotShownAtHome));
        Win(1);
        Assert.Equal([ReadyToClaim, ReadyToClaim, None, Ahead], GetGiftStates(isVip: false));
        Assert.Equal(2, BadgeCount);
        Assert.Equal(["+100"], pass.Claim(new(1, IsVip: false)).Select(reward => reward.Amount));
        Restart();
        Assert.Empty(pass.Claim(new(1, IsVip: false)));
        Assert.Empty(pass.Claim(new(1, IsVip: true)));
        Assert.Empty(pass.Claim(new(3, IsVip: false)));
        Assert.Equal([ReadyToClaim, AlreadyClaimed, None, Ahead], GetGiftStates(isVip: false));
        Assert.Equal((100, 1), (GainedCoins, BadgeCount));
    }

    [Fact]
    public void Pass_bought_late_unlocks_all_gifts_already_reached()
    {
        Win(3);
        ClaimAll();
        pass.ActivatePass();
        Restart();
        Assert.Equal([ReadyToClaim, ReadyToClaim, ReadyToClaim, Ahead], GetGiftStates(isVip: true));
        Assert.Equal((3, 101 + 10 + 1000 + 10_000), (BadgeCount, ClaimAll()));
        Assert.Equal(0, BadgeCount);
    }

    [Fact]
    public void Levels_won_after_the_road_fill_the_bonus_bank_of_pass_holders()
    {
        const int wins = BonusBank.DefaultSteps / MissionPassGameEvent.StepsPerWin;
        Win(4 + wins);
        ClaimAll();
        Assert.Equal((0, 0), (BadgeCount, pass.Progress.BonusBankLevel));
        pass.ActivatePass();
        ClaimAll();
        Win(wins - 1);
        Assert.Equal((0, false), (BadgeCount, pass.State.IsBankFull));
        Assert.Empty(pass.ClaimBank());
        var previousCoins = GainedCoins;
        Win(5);
        Assert.Equal((1, BonusBank.DefaultSteps), (BadgeCount, pass.Progress.BonusBankLevel));
        pass.ClaimBank();
        Assert.Empty(pass.ClaimBank());
        Assert.Equal((BonusBank.DefaultCoins, 0), (GainedCoins - previousCoins, pass.Progress.BonusBankLevel));
    }

    [Theory]
    [InlineData(true, true, 1 + 10_000 + 10 + 1000 + 10_000 + 100_000 + BonusBank.DefaultCoins)]
    [InlineData(false, true, 1 + 10_000)]
    [InlineData(true, false, 0)]
    public void Unclaimed_gifts_wait_in_a_box_while_the_next_season_starts_with_its_own_settings(bool hasPass, bool hasOpenedRoad, int owedCoins)
    {
        if (hasOpenedRoad) pass.RecordOpening();
        if (hasPass) pass.ActivatePass();
        Win(2);
        pass.Claim(new(1, IsVip: false));
        Win(2 + BonusBank.DefaultSteps);
        settings["pass"] = CreateMonth("C,2", "C,3");
        Restart();
        clock.Advance(TimeSpan.FromDays(31));
        Restart();
        Assert.Equal((2, new(1, 0, 4), 0), (pass.SeasonNumber, pass.State.Position, pass.Progress.Claimed.Length));
        Assert.False(pass.State.IsActivePass);
        Assert.Equal(owedCoins, PendingCoins);
        Assert.Equal(102, ClaimAll());
        Assert.Equal(owedCoins > 0 ? 1 : 0, BadgeCount);
        PendingRewards.Claim(PendingRewards.NextBoxContents);
        Assert.Equal((102 + owedCoins, 0), (GainedCoins, PendingCoins));
    }

    [Fact]
    public void Button_stays_after_the_last_season_until_its_rewards_are_claimed()
    {
        pass.RecordOpening();
        settings["GameEvent"] = "";
        Restart();
        clock.Advance(TimeSpan.FromDays(31));
        Restart();
        Assert.Equal((null, true, 1), (pass.Config, pass.Button.IsShown(), BadgeCount));
        pass.Open();
        session.Input.Wait(1);
        session.Tap("tap to open");
        session.Input.Wait(2);
        session.Tap("CLAIM");
        session.Input.Wait(2);
        PendingRewards.Add(new("another event", new RewardData("C", 5)));
        Assert.Equal((1, false), (GainedCoins, pass.Button.IsShown()));
    }

    [Theory]
    [InlineData(0, false, 12)]
    [InlineData(0, true, 12)]
    [InlineData(2, false, 8)]
    [InlineData(2, true, 4)]
    public void Extended_road_applies_at_once_and_a_different_one_only_without_progress(int wins, bool hasOtherGifts, int remainingSteps)
    {
        Win(wins);
        settings["pass"] = CreateMonth("C,1", hasOtherGifts ? "C,20" : "C,10")
            .Replace("] } } ] }", """] } }, { "checkpoint": { "missions": ["L,4"], "free": ["C,7"] } } ] }""")
            .Replace($"\"levelRequired\": {RequiredLevel}", "\"levelRequired\": 90");
        Restart();
        Assert.Equal((remainingSteps, wins > 0 ? RequiredLevel : 90), (pass.State.Plan.Length - pass.Progress.Steps, pass.LevelRequired));
    }

    [Fact]
    public void Full_bonus_bank_is_announced_only_at_the_end_of_the_road_where_it_can_be_claimed()
    {
        pass.ActivatePass();
        Win(4 + BonusBank.DefaultSteps);
        ClaimAll();
        Assert.Equal(1, BadgeCount);
        settings["pass"] = CreateMonth("C,1", "C,10").Replace("] } } ] }", """] } }, { "checkpoint": { "missions": ["L,4"] } } ] }""");
        Restart();
        Assert.Equal((true, 0), (pass.State.IsBankFull, BadgeCount));
        Win(2);
        Assert.Equal(1, BadgeCount);
    }

    [Fact]
    public void Button_is_grey_without_a_network_and_says_why()
    {
        Assert.Equal(("30 Days", false), (pass.Button.Text(), pass.Button.IsGrey()));
        session.Network.IsReachable = false;
        Assert.Equal(("No Internet", true), (pass.Button.Text(), pass.Button.IsGrey()));
    }

    [Fact]
    public void Extended_road_with_an_earlier_end_does_not_change_the_current_season()
    {
        Win(1);
        settings["pass"] = CreateMonth("C,1", "C,10").Replace("\"type\": \"month\", \"value\": 1", "\"type\": \"day\", \"value\": 20")
            .Replace("] } } ] }", """] } }, { "checkpoint": { "missions": ["L,4"], "free": ["C,7"] } } ] }""");
        Restart();
        Assert.Equal((8, 30), (pass.State.Plan.Length, pass.TimeLeft?.Days));
    }

    /// <summary>When the game starts, a saved level continues at once, before the date is known. The win must count nevertheless.</summary>
    [Fact]
    public void Resumed_level_counts_towards_the_road()
    {
        Storage.I.Save();
        session = new(folder.GetPath("store"), clock, settings, knowsTime: false, feature: () => pass = new()) { Level = RequiredLevel };
        Features.I.OnLevelStart(RequiredLevel);
        session.ReportTime();
        session.Input.Wait(1.1f);
        Features.I.OnLevelEnd(new(RequiredLevel, LevelOutcome.Won, 0));
        Assert.Equal(MissionPassGameEvent.StepsPerWin, pass.Progress.Steps);
    }

    [Fact]
    public void Road_disabled_and_enabled_again_keeps_steps_gifts_and_pass()
    {
        var enabledSettings = settings["pass"];
        Win(5);
        pass.ActivatePass();
        Win(1);
        pass.RecordOpening();
        pass.Claim(new(0, IsVip: false));
        for (var times = 0; times < 2; times++)
        {
            settings["pass"] = times == 0 ? """{ "enable": false }""" : enabledSettings.Replace("\"enable\": true", "\"enable\": false");
            Restart();
            Assert.Null(pass.Config);
            PendingRewards.Claim(PendingRewards.NextBoxContents);
            settings["pass"] = enabledSettings;
            Restart();
            Assert.Equal((8, 2, true, 0), (pass.Progress.Steps, pass.Progress.BonusBankLevel, pass.State.IsActivePass, BadgeCount));
        }
        Assert.Equal(10_101 + 111_010, GainedCoins);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Road_opens_by_itself_once_a_month_so_that_all_its_gifts_are_paid(bool isOnline)
    {
        session = new(folder.GetPath("other store"), clock, settings, isOnline, () => pass = new()) { Level = RequiredLevel };
        session.Network.IsReachable = isOnline;
        if (!isOnline) session.FailTimeRequest();
        session.Input.Wait(1.1f);
        for (var month = 1; month <= 2; month++)
        {
            Assert.Equal(("MissionPass", ""), (session.CollectHomePopups(), session.CollectHomePopups()));
            Win(2);
            clock.Advance(TimeSpan.FromDays(31));
            session.Input.Wait(2);
            Assert.Equal(101, PendingCoins);
            PendingRewards.Claim(PendingRewards.NextBoxContents);
        }
    }

    [Fact]
    public void Each_check_point_and_the_end_of_the_road_are_tracked_once()
    {
        Assert.Empty(session.TrackedEvents);
        Win(6);
        Assert.Equal([.. Enumerable.Range(0, 4).Select(i => $"Claim_Mission_Pass index {i}"), "Finish_Mission_Pass "], session.TrackedEvents);
    }

    [Fact]
    public void Season_stored_by_an_earlier_version_continues()
    {
        static Stored<string> GetStored(string name) => new($"missionpass.{name}", "", StorageScope.Account);
        pass.RecordOpening();
        var season = JsonNode.Parse(GetStored("seasons").Value)!.AsObject().Single().Value!.AsObject();
        season.Remove("Progress");
        GetStored("season").Value = season.ToJsonString();
        GetStored("seasons").Delete();
        GetStored("progress").Value = """{ "Steps": 4, "OpenCount": 2, "BonusBankLevel": 3, "Claimed": [ { "CheckPoint": 0, "IsVip": false } ] }""";
        GetStored("isActivePass").Value = "1";
        Restart();
        Assert.Equal((4, 3, 1, true), (pass.Progress.Steps, pass.Progress.BonusBankLevel, pass.Progress.Claimed.Length, pass.State.IsActivePass));
        Win(1);
        Restart();
        Assert.Equal(6, pass.Progress.Steps);
        clock.Advance(TimeSpan.FromDays(31));
        Restart();
        Assert.Equal((2, false, 100 + 10 + 1000 + 10_000), (pass.SeasonNumber, pass.State.IsActivePass, PendingCoins));
    }

    /// <summary>The file of an earlier version contains three won levels, worth two steps each, and a claimed gift.</summary>
    [Theory]
    [InlineData("", "", 6, AlreadyClaimed)]
    // The next row makes the settings invalid with an unknown item, so the last two steps count only with the next win. The rows after it damage
    // the file.
    [InlineData("L,2", "C,2,acorn", 4, AlreadyClaimed)]
    [InlineData("rawData", "roughData", 0, ReadyToClaim)]
    [InlineData("hollin", "other", 0, ReadyToClaim)]
    [InlineData("{", "[", 0, ReadyToClaim)]
    public void Legacy_file_of_the_pass_is_migrated_once(string oldText, string newText, int steps, RewardState firstGift)
    {
        using var _ = Log.Capture(_ => { });
        var savedPass = new JsonObject
        {
            ["rawData"] = settings["pass"], ["eventKey"] = "pass", ["currentSeason"] = 1, ["openCount"] = 3, ["isActivePass"] = true,
            ["checkPoints"] = JsonNode.Parse("""
                [ { "rewardDataFree": { "isUnlocked": true, "isClaimed": true }, "progresses": [0] }, { "progresses": [4] }, { "progresses": [0] } ]
                """),
            ["tempData"] = JsonNode.Parse("""[ { "missionType": 1, "quantity": 2, "customItemName": "" } ]"""),
        };
        var file = new JsonObject { ["hollin_match_pass_current_check_points_data"] = savedPass.ToJsonString() }.ToJsonString();
        var dataFolder = new DataFolder(folder.Path);
        Directory.CreateDirectory(dataFolder.GetPath("GameEventSystem"));
        File.WriteAllText(dataFolder.GetPath("GameEventSystem/missionpass.json"), oldText.Length > 0 ? file.Replace(oldText, newText) : file);
        foreach (var expected in new[] { steps, steps > 0 ? 8 : 2 })
        {
            Storage.I.Save();
            session = new(folder.GetPath("store"), clock, settings, feature: () =>
            {
                Game.Current.Register(dataFolder);
                return pass = new();
            });
            session.Level = RequiredLevel;
            Assert.Equal((expected, steps > 0, firstGift), (pass.Progress.Steps, pass.State.IsActivePass, GetGiftStates(isVip: false)[0]));
            Win(1);
        }
    }

    [Fact]
    public void Pass_bought_between_two_seasons_is_valid_for_the_next()
    {
        settings["pass"] = CreateMonth("C,1", "C,10").Replace("\"delay\": 0", "\"delay\": 1");
        clock.Advance(TimeSpan.FromDays(31));
        Restart();
        Assert.Null(pass.Config);
        pass.ActivatePass();
        clock.Advance(TimeSpan.FromDays(31));
        Restart();
        Assert.True(pass is { SeasonNumber: 2, State.IsActivePass: true });
        clock.Advance(TimeSpan.FromDays(62));
        Restart();
        Assert.Equal((3, false), (pass.SeasonNumber, pass.State.IsActivePass));
    }

    /// <summary>Wins levels, claims gifts, restarts and crashes at random. Each claimed gift must be paid exactly once.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Gifts_are_paid_exactly_once_in_random_play_with_crashes(int seed)
    {
        var random = new Random(seed);
        pass.RecordOpening();
        for (var (wins, actionCount) = (0, 0); wins < 4; actionCount++)
        {
            switch (random.Next(5))
            {
                case 0:
                    Win(1);
                    wins++;
                    break;
                case 1 when pass.State.ClaimableGifts.FirstOrDefault(new PassGift(-1, false)) is { CheckPoint: >= 0 } gift:
                    pass.Claim(gift);
                    break;
                case 2 when actionCount > 10:
                    pass.ActivatePass();
                    break;
                case 3:
                    Restart();
                    break;
                case 4:
                    // A crash may lose the latest actions, but never only a part of one.
                    Start();
                    pass.RecordOpening();
                    wins = pass.Progress.Steps / MissionPassGameEvent.StepsPerWin;
                    break;
            }
            Assert.Equal(pass.Progress.Claimed.Sum(gift => pass.State.Plan.GetRewards(gift)[0].Quantity), GainedCoins);
        }
        pass.ActivatePass();
        Storage.I.Save();
        clock.Advance(TimeSpan.FromDays(31));
        Start();
        Assert.Equal(1 + 100 + 10_000 + 10 + 1000 + 10_000 + 100_000, GainedCoins + PendingCoins);
    }
}
