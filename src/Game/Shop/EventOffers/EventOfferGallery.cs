using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Gallery pictures of the seasons' chains of gifts.</summary>
static class EventOfferGallery
{
    public static void Register(Gallery gallery)
    {
        foreach (var kind in EventOfferKind.All)
        {
            gallery.Add($"gifts-{kind.Name}", () => Open(kind, claimedCount: 0));
            gallery.Add($"gifts-{kind.Name}-second", () => Open(kind, claimedCount: 1));
            gallery.Add($"gifts-{kind.Name}-day", () => Open(kind, claimedCount: 2));
            gallery.Add($"gifts-{kind.Name}-last", () => Open(kind, claimedCount: 5));
        }
        gallery.Add("gifts-four", () => Open(EventOfferKind.All[0], claimedCount: 3));
        gallery.AddStrip("gifts-taken", 3, TakeFirst);
    }

    static IEnumerator<Wait> Open(EventOfferKind kind, int claimedCount)
    {
        GameData.SetLevel(23);
        yield return Wait.For(ScreenGallery.GoHome());
        var end = GameData.Now.AddHours(52);
        var offer = EventOffer.Parse($"{end:MM/dd/yyyy HH:mm:ss},{kind.Name}")!;
        if (claimedCount > 0) offer.MarkClaimed(claimedCount - 1);
        StateManager.I.Open(new StateEventOffer(offer));
        yield return Wait.Seconds(1.5f);
    }

    static IEnumerator<Wait> TakeFirst()
    {
        yield return Wait.For(Open(EventOfferKind.All[0], claimedCount: 0));
        Game.Current.Root.Find<StateEventOffer>()!.Find<PushButton>("FREE")!.Click();
    }
}
