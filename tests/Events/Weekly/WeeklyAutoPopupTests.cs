using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>What the weekly challenge opens by itself at home.</summary>
public sealed class InvitationTests : IDisposable
{
    const string News = "WeeklyChallengeNotification", Offer = "WeeklyChallengeOffer";

    readonly TemporaryFolder folder = new();
    readonly HandClock clock = new() { Date = new(2024, 5, 6) };
    readonly Settings settings = new()
    {
        ["GameEvent"] = """{ "events": [ { "key": "week", "type": "collectobject" } ] }""",
        ["week"] = """
            { "enable": true, "startDate": "2024-05-06", "loop": { "type": "day", "value": 7, "delay": 0 }, "objects": [1],
              "checkpoints": [ { "mission": 4, "reward": 10, "type": "C" } ] }
            """,
    };
    int thingsInStore = 1;

    public void Dispose()
    {
        Storage.I.Save();
        folder.Dispose();
    }

    Session Start(int level)
    {
        var session = new Session(folder.File("store"), clock, settings, first: () => new WeeklyChallengeGameEvent()) { Level = level };
        session.Game.Register<IStore>(new LocalStore(() => thingsInStore));
        return session;
    }

    /// <param name="first">On the first visit of a day, before any level.</param>
    /// <param name="afterLevel">After a level on the same day.</param>
    /// <param name="nextDay">After another level, on the next day of the same run.</param>
    [Theory]
    [InlineData(10, "", "", "")]
    [InlineData(11, News, "", "")]
    [InlineData(24, News, "", "")]
    [InlineData(25, News, Offer, Offer)]
    public void The_news_come_first_on_a_day_and_the_offer_once_a_day(int level, string first, string afterLevel, string nextDay)
    {
        var session = Start(level);
        Assert.Equal(first, session.LookIn());
        session.Win();
        Assert.Equal((afterLevel, ""), (session.LookIn(), session.LookIn()));
        clock.Pass(TimeSpan.FromDays(1));
        session.Win();
        Assert.Equal((nextDay, ""), (session.LookIn(), session.LookIn()));
        clock.Pass(TimeSpan.FromDays(1));
        session.Win();
        Assert.Equal("", session.LookIn());
        Storage.I.Save();
        clock.Pass(TimeSpan.FromDays(1));
        Assert.Equal(first, Start(level).LookIn());
    }

    [Fact]
    public void What_cannot_be_taken_is_not_offered()
    {
        var session = Start(25);
        thingsInStore = 0;
        Assert.Equal(News, session.LookIn());
        session.Win();
        Assert.Equal("", session.LookIn());
        thingsInStore = 1;
        Assert.Equal(Offer, session.LookIn());
    }

    [Fact]
    public void A_full_week_invites_nobody()
    {
        var session = Start(25);
        var guests = Features.I.Get<WeeklyChallengeGameEvent>().Guests;
        for (var i = 0; i < 4; i++) guests.OnMatch();
        session.Win();
        while (PendingRewards.Packs.Count > 0) PendingRewards.Claim(PendingRewards.First);
        Storage.I.Save();
        Assert.Equal("", Start(25).LookIn());
    }

    [Fact]
    public void Who_reaches_its_level_is_told_at_once()
    {
        var session = Start(10);
        session.Win();
        Assert.Equal("", session.LookIn());
        session.Level = 11;
        Assert.Equal(News, session.LookIn());
    }
}
