using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Runs the whole game on a simulated device with a store and a mail program. This class implements both.</summary>
public sealed class RatingTests : IDisposable, IStorePage, IBrowser
{
    readonly FreshGame fresh = new();
    readonly ManualClock clock = new() { UtcNow = new(2024, 5, 1) };
    readonly Settings settings = new() { ["SupportAddress"] = "help@example.org?cc=x" };
    string mailLink = "";
    int reviewCount;

    public RatingTests()
    {
        fresh.Game.Time = clock;
        fresh.Game.Register<IStorePage>(this);
        fresh.Game.Register<IBrowser>(this);
        fresh.Game.Register<IRemoteConfiguration>(settings);
        GameData.SetLevel(7);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
    }

    public bool IsAvailable { get; private set; } = true;

    /// <summary>Whether the store page and the mail program can be opened.</summary>
    bool CanOpen { get; set; } = true;

    static string TopPopupName => StateManager.I.ShowingPopups.LastOrDefault()?.Name ?? "";

    public void Dispose() => fresh.Dispose();

    void IStorePage.CheckForUpdate(Action<bool> callback) => callback(false);

    void IStorePage.RequestReview(Action<bool> callback)
    {
        if (CanOpen) reviewCount++;
        callback(CanOpen);
    }

    bool IStorePage.OpenPage() => CanOpen;

    bool IBrowser.Open(string address)
    {
        if (CanOpen) mailLink = address;
        return CanOpen;
    }

    /// <summary>Visits the home screen twice, because the first visit never asks for a rating. Returns the name of the open popup.</summary>
    string VisitHomeTwice()
    {
        fresh.Game.Register(new HomePopupSequence());
        for (var visit = 0; visit < 2; visit++)
        {
            StateHome.I.OnEnter(isAnimated: false);
            fresh.Input.Wait(2);
        }
        return TopPopupName;
    }

    void Tap(string name)
    {
        fresh.Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<Control>().First(control => control.IsActive && control.Name == name));
        fresh.Input.Wait(0.5f);
    }

    [Fact]
    public void Players_are_asked_once_a_day_until_they_rate()
    {
        GameData.SetLevel(6);
        Assert.Equal("", VisitHomeTwice());
        GameData.SetLevel(7);
        Assert.Equal("Rating", VisitHomeTwice());
        Tap("close");
        Assert.Equal("", VisitHomeTwice());
        // Players are asked again if the store's page could not be opened.
        CanOpen = false;
        clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal("Rating", VisitHomeTwice());
        Tap("RATE");
        Assert.Equal(("", 0), (TopPopupName, reviewCount));
        CanOpen = true;
        clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal("Rating", VisitHomeTwice());
        Tap("RATE");
        Assert.Equal(("", 1), (TopPopupName, reviewCount));
        clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal("", VisitHomeTwice());
    }

    [Fact]
    public void Players_are_not_asked_for_a_rating_without_a_store()
    {
        IsAvailable = false;
        Assert.Equal("", VisitHomeTwice());
    }

    [Fact]
    public void Fewer_than_five_stars_open_a_feedback_mail()
    {
        settings["FakeRating"] = "true";
        CanOpen = false;
        AutoLogin.Start();
        Assert.True(fresh.Input.WaitUntil(() => LoginManager.IsLoggedIn, timeoutSeconds: 20));
        Assert.Equal("StateFakeRating", VisitHomeTwice());
        Tap("SEND");
        Tap("4 stars");
        Tap("SEND");
        fresh.Input.Type("no");
        Tap("SEND");
        var feedbackField = StateManager.I.ShowingPopups[^1].Find<InputField>()!;
        Assert.Equal("no", feedbackField.Text);
        feedbackField.Text = "{0} 100% ü & more";
        Tap("SEND");
        Assert.False(RatingController.IsRated());
        CanOpen = true;
        Tap("SEND");
        Assert.Equal(("", 0, true), (TopPopupName, reviewCount, RatingController.IsRated()));
        Assert.StartsWith(
            "mailto:help@example.org%3Fcc%3Dx?subject=Trillium%20-%20Feedback&body=%7B0%7D%20100%25%20%C3%BC%20%26%20more%0A", mailLink);
        Assert.Contains($"User%20ID%3A%20{LoginManager.CurrentUser!.Id}%0A", mailLink);
    }

    [Fact]
    public void Five_stars_open_the_store()
    {
        settings["FakeRating"] = "true";
        VisitHomeTwice();
        Tap("5 stars");
        Tap("SEND");
        Assert.Equal(("", 1, ""), (TopPopupName, reviewCount, mailLink));
    }
}
