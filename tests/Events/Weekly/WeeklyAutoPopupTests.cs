using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Tests the popups of the weekly challenge that open by themselves on the home screen.</summary>
public sealed class WeeklyAutoPopupTests : IDisposable
{
    const string NotificationName = "WeeklyChallengeNotification", OfferName = "WeeklyChallengeOffer";

    readonly TemporaryFolder folder = new();
    readonly ManualClock clock = new() { UtcNow = new(2024, 5, 6) };
    readonly Settings settings = new()
    {
        ["GameEvent"] = """{ "events": [ { "key": "week", "type": "collectobject" } ] }""",
        ["week"] = """
            { "enable": true, "startDate": "2024-05-06", "loop": { "type": "day", "value": 7, "delay": 0 }, "objects": [1],
              "checkpoints": [ { "mission": 4, "reward": 10, "type": "C" } ] }
            """,
    };
    int maxPurchasesPerDay = 1;

    public void Dispose()
    {
        Storage.I.Save();
        folder.Dispose();
    }

    Session Start(int level)
    {
        var session = new Session(folder.GetPath("store"), clock, settings, feature: () => new WeeklyChallengeGameEvent()) { Level = level };
        session.Game.Register<IStore>(new LocalStore(() => maxPurchasesPerDay));
        return session;
    }

    /// <param name="first">The popup expected on the first visit after a start of the game, before any level.</param>
    /// <param name="afterLevel">The popup expected after a level on the same day.</param>
    /// <param name="nextDay">The popup expected after a level on the next day, without a restart of the game.</param>
    [Theory]
    [InlineData(10, "", "", "")]
    [InlineData(11, NotificationName, "", "")]
    [InlineData(24, NotificationName, "", "")]
    [InlineData(25, NotificationName, OfferName, OfferName)]
    public void Notification_opens_at_the_start_and_offer_after_levels_at_most_once_a_day(int level, string first, string afterLevel, string nextDay)
    {
        var session = Start(level);
        Assert.Equal(first, session.CollectHomePopups());
        session.Win();
        Assert.Equal((afterLevel, ""), (session.CollectHomePopups(), session.CollectHomePopups()));
        clock.Advance(TimeSpan.FromDays(1));
        session.Win();
        Assert.Equal((nextDay, ""), (session.CollectHomePopups(), session.CollectHomePopups()));
        clock.Advance(TimeSpan.FromDays(1));
        session.Win();
        Assert.Equal("", session.CollectHomePopups());
        Storage.I.Save();
        clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(first, Start(level).CollectHomePopups());
    }

    [Fact]
    public void Offer_opened_by_the_player_opens_by_itself_only_from_the_next_day_on()
    {
        var session = Start(25);
        Assert.Equal(NotificationName, session.CollectHomePopups());
        StateManager.I.Open(new OfferPopup(Features.I.Get<WeeklyChallengeGameEvent>()));
        StateManager.I.ExitPopUpAll();
        session.Input.Wait(1);
        session.Win();
        Assert.Equal("", session.CollectHomePopups());
        clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(OfferName, session.CollectHomePopups());
    }

    [Fact]
    public void Offer_does_not_open_by_itself_while_the_store_has_nothing_left()
    {
        var session = Start(25);
        maxPurchasesPerDay = 0;
        Assert.Equal(NotificationName, session.CollectHomePopups());
        session.Win();
        Assert.Equal("", session.CollectHomePopups());
        maxPurchasesPerDay = 1;
        Assert.Equal(OfferName, session.CollectHomePopups());
    }

    [Fact]
    public void Completed_week_opens_no_popups()
    {
        var session = Start(25);
        var guests = Features.I.Get<WeeklyChallengeGameEvent>().Guests;
        for (var i = 0; i < 4; i++) guests.OnGuestFound();
        session.Win();
        while (PendingRewards.Packs.Count > 0) PendingRewards.Claim(PendingRewards.NextBoxContents);
        Storage.I.Save();
        Assert.Equal("", Start(25).CollectHomePopups());
    }

    [Fact]
    public void Notification_opens_as_soon_as_the_required_level_is_reached()
    {
        var session = Start(10);
        session.Win();
        Assert.Equal("", session.CollectHomePopups());
        session.Level = 11;
        Assert.Equal(NotificationName, session.CollectHomePopups());
    }
}
