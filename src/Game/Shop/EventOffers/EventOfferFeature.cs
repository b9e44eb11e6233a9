using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>The season's chain of gifts: its button at home, its line in the shop, and once a day it opens by itself.</summary>
public sealed class EventOfferFeature : Feature
{
    public const string PopUp = "StateEventOffer";

    /// <summary>The day on which it was last seen.</summary>
    const string Seen = "AutoShowEventOffer";

    public override HomeDoor Door => new(BuildIcon, "Gifts", Open)
    {
        IsRight = true,
        IsShown = () => EventOffer.Current is not null,
        Text = () => EventOffer.Current is { } offer ? TimeLeftText.Write(offer.TimeLeft) : "Gifts",
        News = () => CanTake ? 1 : 0,
    };

    public override ShopLine ShopLine => new("eventoffer", EventOffer.Current?.Kind.Title ?? "Gifts", Door);

    public override IEnumerable<HomeStep> Steps =>
        [HomeStep.Of(HomeMoment.EventOffer, () => CanTake && TimeServerManager.Throttle.IsNewDay(Seen), PopUp)];

    /// <summary>Whether the next gift is free, or the day's gift was not taken yet.</summary>
    static bool CanTake => EventOffer.Current is { } offer && (offer.Kind.Packs[offer.Next].IsFree || Checkout.I.IsOpen);

    public static void OnSeen() => TimeServerManager.Throttle.Mark(Seen);

    /// <summary>The season may have ended since the button was last looked at.</summary>
    static void Open()
    {
        if (EventOffer.Current is not null) StateManager.I.LoadPopup(PopUp);
    }

    static Box BuildIcon()
    {
        var icon = new Icon((EventOffer.Current?.Kind ?? EventOfferKind.All[0]).Picture("button"));
        icon.Add(new Wobble { Strength = 0.25f });
        return icon;
    }
}
