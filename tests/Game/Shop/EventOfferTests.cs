using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class EventOfferTests
{
    [Theory]
    [InlineData("2026-12-24", "winter", "01/07/2027 00:00:00,winter")]
    [InlineData("2027-01-06", "winter", "01/07/2027 00:00:00,winter")]
    [InlineData("2027-03-28", "easter", "04/26/2027 00:00:00,easter")]
    [InlineData("2027-01-07")]
    [InlineData("2027-07-01")]
    public void Each_season_has_its_own_offer(string day, string? kind = null, string? key = null)
    {
        using var fresh = StartGame(day);
        Assert.Equal((kind, key), (EventOffer.Current?.Kind.Name, EventOffer.Current?.Key));
        Assert.Equal(kind is not null, Features.I.Get<EventOfferFeature>().Button.IsShown());
    }

    [Fact]
    public void Offer_begins_and_ends_with_its_season_while_the_game_stays_open()
    {
        using var fresh = StartGame("2026-12-10");
        List<string?> offers = [];
        for (var week = 0; week < 5; week++, fresh.Clock.Advance(TimeSpan.FromDays(7))) offers.Add(EventOffer.Current?.Kind.Name);
        Assert.Equal([null, "winter", "winter", "winter", null], offers);
    }

    [Theory]
    [InlineData("07/02/2027 18:00:00,easter", "easter")]
    [InlineData("07/02/2027 18:00:00, easter", "easter")]
    [InlineData("07/02/2027 18:00:00,summer")]
    [InlineData("07/02/2027", "winter")]
    [InlineData("06/30/2027,easter")]
    [InlineData("soon,easter")]
    public void Valid_setting_defines_an_offer_outside_the_seasons(string setting, string? kind = null)
    {
        using var fresh = StartGame("2027-07-01", setting);
        Assert.Equal(kind, EventOffer.Current?.Kind.Name);
    }

    [Theory]
    [InlineData("12/01/2026,easter")]
    [InlineData("soon,easter")]
    public void Expired_or_invalid_setting_is_replaced_by_the_offer_of_the_season(string setting)
    {
        using var fresh = StartGame("2026-12-24", setting);
        Assert.Equal("winter", EventOffer.Current?.Kind.Name);
    }

    [Fact]
    public void Offer_that_ends_just_before_the_tap_does_not_open()
    {
        using var fresh = StartGame("2027-01-06");
        List<string> errors = [];
        using var logSubscription = Log.Capture(errors.Add, LogLevel.Error);
        var button = Features.I.Get<EventOfferFeature>().Button;
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        button.Open();
        Assert.Empty(errors);
        Assert.False(StateManager.I.IsPopUpShowing);
    }

    [Fact]
    public void Last_day_of_an_offer_does_not_announce_another_gift_for_tomorrow()
    {
        using var fresh = StartGame("2027-01-06");
        var offer = EventOffer.Current!;
        while (offer.Kind.Packs[offer.NextIndex].IsFree) offer.ClaimFree(offer.NextIndex);
        fresh.Game.Get<IStore>().Buy("Seasonal Offer 1", _ => { });
        fresh.Input.Wait(1);
        var popUp = StateManager.I.LoadPopup(EventOfferFeature.PopUpName)!;
        fresh.Input.Wait(1);
        Assert.Equal("TOO LATE", popUp.FindAll<PushButton>().Single(button => button.IsActive).Text);
    }

    [Fact]
    public void New_players_see_no_offer()
    {
        using var fresh = StartGame("2026-12-24");
        GameData.SetLevel(3);
        Assert.Null(EventOffer.Current);
    }

    /// <summary>Taps each button twice, and closes some popups during the animation. Each gift must be given once.</summary>
    [Fact]
    public void Gifts_of_an_offer_are_taken_one_after_the_other()
    {
        using var fresh = StartGame("2026-12-24");
        var dayCount = 0;
        foreach (var (pack, index) in EventOffer.Current!.Kind.Packs.Select((pack, index) => (pack, index)))
        {
            Assert.Equal(index, EventOffer.Current!.NextIndex);
            var coinsBefore = Stock.Coins.Count;
            var popUp = StateManager.I.LoadPopup(EventOfferFeature.PopUpName)!;
            fresh.Input.Wait(1.5f);
            var button = popUp.FindAll<PushButton>().Single(button => button.IsActive);
            Assert.Equal(pack.IsFree ? "FREE" : "TODAY'S GIFT", button.Text);
            fresh.Input.Tap(button);
            button.Click();
            if (index % 2 == 0) popUp.Close();
            fresh.Input.Wait(5);
            Assert.Equal(pack.Content.Where(reward => reward.Code == "C").Sum(reward => reward.Amount), Stock.Coins.Count - coinsBefore);
            if (!pack.IsFree)
            {
                Assert.False(Checkout.I.IsOpen);
                fresh.Clock.Advance(TimeSpan.FromDays(1));
                dayCount++;
            }
            popUp.Close();
            fresh.Input.Wait(2);
        }
        Assert.Equal((3, null), (dayCount, EventOffer.Current));
    }

    static FreshGame StartGame(string day, string setting = "")
    {
        var fresh = new FreshGame(day: DateTime.Parse(day));
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["EventOffer"] = setting });
        GameData.SetLevel(20);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        // Prevent the home screen from opening other popups by itself.
        StateHome.I.VisitScope.Cancel();
        fresh.Input.Wait(0.2f);
        return fresh;
    }
}
