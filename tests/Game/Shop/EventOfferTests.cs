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
    public void Each_season_hangs_up_its_own_chain(string day, string? kind = null, string? key = null)
    {
        using var fresh = At(day);
        Assert.Equal((kind, key), (EventOffer.Current?.Kind.Name, EventOffer.Current?.Key));
        Assert.Equal(kind is not null, Features.I.Get<EventOfferFeature>().Door.IsShown());
    }

    [Theory]
    [InlineData("07/02/2027 18:00:00,easter", "easter")]
    [InlineData("07/02/2027 18:00:00,summer", "winter")]
    [InlineData("07/02/2027", "winter")]
    [InlineData("06/30/2027,easter")]
    [InlineData("soon,easter")]
    public void The_setting_wins_over_the_season(string setting, string? kind = null)
    {
        using var fresh = At("2027-07-01", setting);
        Assert.Equal(kind, EventOffer.Current?.Kind.Name);
    }

    [Theory]
    [InlineData("12/01/2026,easter")]
    [InlineData("soon,easter")]
    public void After_it_or_where_it_makes_no_sense_the_season_s_own_comes(string setting)
    {
        using var fresh = At("2026-12-24", setting);
        Assert.Equal("winter", EventOffer.Current?.Kind.Name);
    }

    [Fact]
    public void A_season_that_ends_under_the_finger_opens_nothing()
    {
        using var fresh = At("2027-01-06");
        List<string> faults = [];
        using var listening = Log.Listen(faults.Add, LogLevel.Error);
        var door = Features.I.Get<EventOfferFeature>().Door;
        ((HandClock)fresh.Game.Time).Pass(TimeSpan.FromDays(1));
        door.Open();
        Assert.Empty(faults);
        Assert.False(StateManager.I.IsPopUpShowing);
    }

    [Fact]
    public void Its_last_day_promises_no_tomorrow()
    {
        using var fresh = At("2027-01-06");
        var offer = EventOffer.Current!;
        while (offer.Kind.Packs[offer.Next].IsFree) offer.TakeFree(offer.Next);
        fresh.Game.Get<IStore>().Buy("Seasonal Offer 1", _ => { });
        fresh.Hand.Wait(1);
        var popUp = StateManager.I.LoadPopup(EventOfferFeature.PopUp)!;
        fresh.Hand.Wait(1);
        Assert.Equal("TOO LATE", popUp.FindAll<PushButton>().Single(button => button.IsActive).Text);
    }

    [Fact]
    public void Newcomers_see_none()
    {
        using var fresh = At("2026-12-24");
        GameData.SetLevel(3);
        Assert.Null(EventOffer.Current);
    }

    /// <summary>Pressed twice, closed in the middle, opened again: each gift is given once, and only the cart's own take the day's gift.</summary>
    [Fact]
    public void The_chain_is_taken_gift_by_gift()
    {
        using var fresh = At("2026-12-24");
        var day = 0;
        foreach (var (pack, index) in EventOffer.Current!.Kind.Packs.Select((pack, index) => (pack, index)))
        {
            Assert.Equal(index, EventOffer.Current!.Next);
            var before = Stock.Coins.Count;
            var popUp = StateManager.I.LoadPopup(EventOfferFeature.PopUp)!;
            fresh.Hand.Wait(1.5f);
            var button = popUp.FindAll<PushButton>().Single(button => button.IsActive);
            Assert.Equal(pack.IsFree ? "FREE" : "TODAY'S GIFT", button.Text);
            fresh.Hand.Tap(button);
            button.Click();
            if (index % 2 == 0) popUp.Close();
            fresh.Hand.Wait(5);
            Assert.Equal(pack.Content.Where(part => part.Code == "C").Sum(part => part.Amount), Stock.Coins.Count - before);
            if (!pack.IsFree)
            {
                Assert.False(Checkout.I.IsOpen);
                ((HandClock)fresh.Game.Time).Pass(TimeSpan.FromDays(1));
                day++;
            }
            popUp.Close();
            fresh.Hand.Wait(2);
        }
        Assert.Equal((3, null), (day, EventOffer.Current));
    }

    static FreshGame At(string day, string setting = "")
    {
        var fresh = new FreshGame(day: DateTime.Parse(day));
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["EventOffer"] = setting });
        GameData.SetLevel(20);
        StateManager.I.Begin("Home", enters: true);
        // Nothing opens by itself meanwhile.
        StateHome.I.Stay.Cancel();
        fresh.Hand.Wait(0.2f);
        return fresh;
    }
}
