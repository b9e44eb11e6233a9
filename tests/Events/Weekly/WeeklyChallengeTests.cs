using System.Globalization;
using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>Tests the weekly challenge: players find animals, called guests, on the tiles of levels, and get rewards at checkpoints.</summary>
public sealed class WeeklyChallengeTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly ManualClock clock = new() { UtcNow = new(2024, 5, 6) };
    readonly Settings settings = new()
    {
        ["GameEvent"] = """{ "events": [ { "key": "week", "type": "collectobject" } ] }""",
        ["week"] = CreateWeek("""
            { "mission": 4, "reward": 10, "type": "C" }, { "mission": 2, "reward": 30, "type": "DCOt" }, { "mission": 6, "reward": 70, "type": "C" }
            """),
    };
    Session session;
    WeeklyChallengeGameEvent week = null!;

    public WeeklyChallengeTests() => session = Start();

    public void Dispose()
    {
        Storage.I.Save();
        folder.Dispose();
    }

    static string CreateWeek(string checkPoints, string animalNumbers = "1") => $$"""
        { "enable": true, "startDate": "2024-05-06", "loop": { "type": "day", "value": 7, "delay": 0 }, "objects": [{{animalNumbers}}],
          "checkpoints": [ {{checkPoints}} ] }
        """;

    Session Start() => session = new(folder.GetPath("store"), clock, settings, feature: () => week = new());

    /// <summary>Plays a level in which the given number of ladybirds is found.</summary>
    void FindLadybirds(int ladybirdCount, LevelOutcome outcome = LevelOutcome.Won, int minutesToEnd = 0)
    {
        week.Guests.OnEnterGame(6);
        Features.I.OnLevelStart(session.Level);
        for (; ladybirdCount > 0; ladybirdCount--) week.Guests.OnGuestFound();
        clock.Advance(TimeSpan.FromMinutes(minutesToEnd));
        Features.I.OnLevelEnd(new(session.Level, outcome, 0));
    }

    static string PendingRewardText => string.Join(" + ", PendingRewards.Packs
        .Select(pack => string.Join(", ", pack.Rewards.Select(reward => $"{reward.Amount} {reward.Type}"))));

    static string GetText(Box button) => string.Concat(button.FindAll<Label>().Select(label => label.Text));

    [Fact]
    public void Ladybirds_of_won_levels_fill_the_check_points_in_order_and_each_is_paid_once()
    {
        FindLadybirds(3);
        FindLadybirds(5, LevelOutcome.Lost);
        FindLadybirds(5, LevelOutcome.Left);
        Assert.Equal((new(0, 3, 4), ""), (week.Position, PendingRewardText));
        FindLadybirds(4);
        Assert.Equal((new(2, 1, 6), "10 C, 30 DCOt"), (week.Position, PendingRewardText));
        Assert.Equal([1, 2, 3], session.TrackedEvents.Select(report => int.Parse(report["weeklychallenge checkpoint ".Length..])));
        Storage.I.Save();
        Start();
        Assert.Equal((new(2, 1, 6), "10 C, 30 DCOt"), (week.Position, PendingRewardText));
        Assert.True(week.Guests.AreInNextLevel);
        FindLadybirds(9);
        Assert.Equal((true, "10 C, 30 DCOt, 70 C", 5), (week.Position.IsComplete, PendingRewardText, week.LevelGains.Single().FromLastLevel));
        Assert.False(week.Guests.AreInNextLevel);
        FindLadybirds(9);
        Assert.Equal("10 C, 30 DCOt, 70 C", PendingRewardText);
    }

    [Fact]
    public void Level_without_ladybirds_adds_none_and_offline_levels_have_none()
    {
        FindLadybirds(3);
        session.Win();
        Assert.Equal(3, week.Position.Current);
        session.Network.IsReachable = false;
        Assert.False(week.Guests.AreInNextLevel);
    }

    [Fact]
    public void Button_shows_the_most_important_state()
    {
        session.Level = 10;
        Assert.Equal("Level 11", week.Button.Text());
        session.Level = 25;
        Assert.Equal(("7 Days", true), (week.Button.Text(), week.HasOffer));
        WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(90, "test");
        Assert.Equal("x2 1:30:00", week.Button.Text());
        session.Network.IsReachable = false;
        Assert.Equal(("No Internet", false), (week.Button.Text(), week.HasOffer));
        session.Network.IsReachable = true;
        settings["ThingsPerDay"] = "0";
        Assert.False(week.HasOffer);
        settings["ThingsPerDay"] = "1";
        FindLadybirds(12);
        Assert.Equal(("Completed", false), (week.Button.Text(), week.HasOffer));
    }

    [Fact]
    public void Button_is_grey_below_the_required_level()
    {
        session.Level = 10;
        var button = StateManager.I.CurrentState!.Add(new SideButton(week.Button.Icon(), ""));
        week.Button.Refresh(button);
        Assert.Same(Picture.Find(week.Animal.CounterPicture).Grey, button.IconBox.Find<Image>()!.Picture);
        session.Level = 11;
        session.Input.Wait(1.1f);
        week.Button.Refresh(button);
        Assert.Same(Picture.Find(week.Animal.CounterPicture), button.IconBox.Find<Image>()!.Picture);
    }

    [Fact]
    public void Double_collecting_doubles_the_ladybirds_found_meanwhile()
    {
        WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(30, "test");
        // The time starts with the next level that has ladybirds.
        week.Guests.OnEnterGame(0);
        clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal("x2 30:00", week.Button.Text());
        FindLadybirds(1);
        Assert.Equal((2, 2), (week.Progress.Collected, week.LevelGains.Single().FromLastLevel));
        // Setting the device's clock back does not extend the time of double collecting.
        clock.UtcNow -= TimeSpan.FromHours(5);
        FindLadybirds(1, minutesToEnd: 30);
        var gain = week.LevelGains.Single();
        Assert.Equal((4, 2, week.Animal.DoubledPicture), (week.Progress.Collected, gain.FromLastLevel, gain.Picture));
        FindLadybirds(1);
        Assert.Equal((5, 1, week.Animal.CounterPicture), (week.Progress.Collected, gain.FromLastLevel, gain.Picture));
    }

    [Fact]
    public void New_week_starts_with_its_own_settings_and_unclaimed_rewards_remain()
    {
        FindLadybirds(5);
        settings["week"] = CreateWeek("""{ "mission": 3, "reward": 1, "type": "C" }""");
        Storage.I.Save();
        clock.Advance(TimeSpan.FromDays(15));
        Start();
        Assert.Equal((3, new(0, 0, 3), "10 C"), (week.SeasonNumber, week.Position, PendingRewardText));
        settings["GameEvent"] = "";
        Storage.I.Save();
        clock.Advance(TimeSpan.FromDays(7));
        Start();
        Assert.Equal((false, false, "10 C"), (week.IsEnableInHomeUI, week.Guests.AreInNextLevel, PendingRewardText));
    }

    /// <summary>Before the change, the first of three checkpoints was completed and paid, and one more ladybird was found.</summary>
    [Theory]
    [InlineData("9, 3, 6", 1, 1, 3, "")]
    [InlineData("1, 1, 6", 2, 0, 6, "2 C")]
    [InlineData("4", 1, 0, 0, "")]
    public void Changed_check_points_apply_at_once_and_keep_the_progress(
        string ladybirdCounts, int index, int current, int target, string owedRewards)
    {
        FindLadybirds(5);
        PendingRewards.Claim(PendingRewards.NextBoxContents);
        Storage.I.Save();
        settings["week"] = CreateWeek(string.Join(", ", ladybirdCounts.Split(',').Select((mission, i) => $$"""
            { "mission": {{mission}}, "reward": {{i + 1}}, "type": "C" }
            """)), animalNumbers: "2");
        for (var i = 0; i < 2; i++)
        {
            Start();
            Assert.Equal(WeeklyAnimal.Ladybirds, week.Animal);
            Assert.Equal((new(index, current, target), owedRewards, 1010), (week.Position, PendingRewardText, session.Coins));
            Assert.InRange(week.Progress.Collected, 0, week.Config!.TotalAnimals);
            Storage.I.Save();
        }
    }

    [Fact]
    public void Animal_stays_the_same_if_the_running_week_is_extended()
    {
        settings["week"] = CreateWeek("""{ "mission": 4, "reward": 10, "type": "C" }""", animalNumbers: "1, 2");
        clock.Advance(TimeSpan.FromDays(7));
        Start();
        FindLadybirds(1);
        Storage.I.Save();
        settings["week"] = settings["week"].Replace("2024-05-06", "2024-05-13").Replace("\"value\": 7", "\"value\": 14");
        Start();
        Assert.Equal((14, 1, "Butterfly"), (week.TimeLeft?.Days, week.Position.Current, week.Animal.Name));
    }

    [Theory]
    [InlineData(4)]
    [InlineData(8)]
    public void Completed_check_point_is_paid_before_changed_ones_apply(int ladybirdCount)
    {
        FindLadybirds(ladybirdCount);
        var owedRewards = PendingRewardText;
        Assert.NotEqual("", owedRewards);
        Storage.I.Save();
        settings["week"] = CreateWeek("""{ "mission": 90, "reward": 1, "type": "C" }""");
        Start();
        Assert.Equal(owedRewards, PendingRewardText);
        PendingRewards.Claim(PendingRewards.NextBoxContents);
        session.Input.Wait(1.1f);
        Assert.Equal(("", 1), (PendingRewardText, week.Config!.Checkpoints.Length));
    }

    /// <summary>The earlier version created a checkpoint's reward box as soon as the checkpoint was completed.</summary>
    [Fact]
    public void Week_stored_by_an_earlier_version_continues_and_pays_nothing_twice()
    {
        static Stored<string> GetStored(string name) => new($"collectobject.{name}", "", StorageScope.Account);
        FindLadybirds(5);
        var season = JsonNode.Parse(GetStored("seasons").Value)!.AsObject().Single().Value!.AsObject();
        season.Remove("Progress");
        GetStored("season").Value = season.ToJsonString();
        GetStored("seasons").Delete();
        GetStored("progress").Value = """{ "Collected": 5 }""";
        Storage.I.Save();
        Start();
        Assert.Equal((new(1, 1, 2), ""), (week.Position, PendingRewardText));
        FindLadybirds(1);
        Assert.Equal("30 DCOt", PendingRewardText);
    }

    [Fact]
    public void New_week_closes_open_popups_and_updates_the_button()
    {
        var button = StateManager.I.CurrentState!.Add(week.Button.Icon());
        FindLadybirds(5);
        week.Open();
        session.Input.Wait(1);
        new WeeklyOffer(week).Button.Open();
        session.Input.Wait(1);
        Assert.Equal(["WeeklyChallenge", "WeeklyChallengeOffer"], StateManager.I.ShowingPopups.Select(popUp => popUp.Name));
        settings["week"] = CreateWeek("""{ "mission": 9, "reward": 1, "type": "C" }""");
        Features.I.Get<GameEventManager>().FetchConfig();
        Assert.Equal("0/4", GetText(button));
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(3);
        Assert.Empty(StateManager.I.ShowingPopups);
        Assert.Equal("0/9", GetText(button));
    }

    [Theory]
    [InlineData("2024-05-06", "2024-05-11 23:59", false)]
    [InlineData("2024-05-06", "2024-05-12 00:00", true)]
    [InlineData("2024-05-06 18:00", "2024-05-12 20:00", false)]
    [InlineData("2024-05-06 18:00", "2024-05-13 08:00", true)]
    public void Offer_says_that_the_week_ends_today_only_on_its_last_day(string start, string now, bool expected)
    {
        settings["week"] = CreateWeek("""{ "mission": 9, "reward": 1, "type": "C" }""").Replace("2024-05-06", start);
        clock.UtcNow = DateTime.Parse(now, CultureInfo.InvariantCulture);
        session = new(folder.GetPath("other store"), clock, settings, feature: () => week = new());
        var offer = StateManager.I.Open(new OfferPopup(week));
        Assert.Equal(expected, offer.FindAll<Label>().Any(label => label.Text.EndsWith("The week ends today.", StringComparison.Ordinal)));
    }

    [Fact]
    public void Home_button_adds_newly_found_ladybirds_once()
    {
        var button = StateManager.I.CurrentState!.Add(week.Button.Icon());
        FindLadybirds(7);
        session.Input.Wait(2);
        Assert.Equal("0/4", GetText(button));
        week.LevelGains.Single().MarkShown();
        session.Game.Scope.Run(week.HomeSteps.First().Open()!);
        session.Input.Wait(3);
        Assert.Equal("1/6", GetText(button));
        Assert.Null(week.HomeSteps.First().Open());
    }

    [Fact]
    public void Weeks_alternate_between_the_configured_animals()
    {
        settings["week"] = CreateWeek("""{ "mission": 4, "reward": 10, "type": "C" }""", "2, 1");
        var looks = new List<(string, string)>();
        // Begin with the second week: the first one was started with other settings.
        for (var number = 2; number <= 4; number++)
        {
            clock.Advance(TimeSpan.FromDays(7));
            Start();
            looks.Add((week.Animal.Name, WeeklyChallengeGameEvent.DoubleCollect.Reward.Picture));
        }
        Assert.Equal([("Ladybird", "weekly/double"), ("Butterfly", "weekly/double-butterfly"), ("Ladybird", "weekly/double")], looks);
    }

    [Fact]
    public void Unclaimed_rewards_keep_the_name_of_their_week()
    {
        settings["week"] = CreateWeek("""{ "mission": 4, "reward": 10, "type": "C" }""", "1, 2");
        clock.Advance(TimeSpan.FromDays(7));
        Start();
        FindLadybirds(4);
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(2);
        Assert.Equal(("Ladybird Week", "Butterfly Week"), (week.Title, PendingRewards.Packs.Single().Reason));
    }

    [Theory]
    [InlineData("""{ "mission": 4, "reward": 10, "type": "C" }""", "")]
    [InlineData("""{ "mission": 4, "reward": 10, "type": "C" }""", "3")]
    [InlineData("", "1")]
    [InlineData("null", "1")]
    [InlineData("""{ "mission": 0, "reward": 10, "type": "C" }""", "1")]
    [InlineData("""{ "mission": 4, "reward": 0, "type": "C" }""", "1")]
    [InlineData("""{ "mission": 4, "reward": 10, "type": "gold" }""", "1")]
    [InlineData("""{ "mission": 2147483647, "reward": 10, "type": "C" }""", "1")]
    [InlineData("""{ "mission": 60000, "reward": 1, "type": "C" }, { "mission": 60000, "reward": 1, "type": "C" }""", "1")]
    public void Week_with_invalid_settings_is_hidden(string checkPoints, string animalNumbers)
    {
        // Delete all progress, so that there are no valid settings to fall back on.
        Storage.I.Save();
        foreach (var file in Directory.GetFiles(folder.Path)) File.Delete(file);
        settings["week"] = CreateWeek(checkPoints, animalNumbers);
        Start();
        Assert.False(week.IsEnableInHomeUI);
    }

    [Fact]
    public void No_animals_appear_below_the_required_level()
    {
        session.Level = week.LevelRequired - 1;
        Assert.False(week.Guests.AreInNextLevel);
    }
}
