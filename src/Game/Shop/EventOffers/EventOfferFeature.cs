using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>The season's chain of gifts, with a button on the home screen and a row in the shop. Opens by itself once a day.</summary>
public sealed class EventOfferFeature : Feature
{
    public const string PopUp = "StateEventOffer";

    /// <summary>Key of the day on which it was last opened.</summary>
    const string LastSeenKey = "AutoShowEventOffer";

    public override HomeButton Button => new(BuildIcon, "Gifts", Open)
    {
        IsRight = true,
        IsShown = () => EventOffer.Current is not null,
        Text = () => EventOffer.Current is { } offer ? TimeLeftText.Format(offer.TimeLeft) : "Gifts",
        BadgeCount = () => CanClaim ? 1 : 0,
    };

    public override ShopRow ShopRow => new("eventoffer", EventOffer.Current?.Kind.Title ?? "Gifts", Button);

    public override IEnumerable<HomeStep> HomeSteps =>
        [HomeStep.ForPopUp(HomeStepKind.EventOffer, () => CanClaim && TimeServerManager.Throttle.IsNewDay(LastSeenKey), PopUp)];

    /// <summary>Whether the next gift can be claimed now: it is free, or the store still allows a purchase today.</summary>
    static bool CanClaim => EventOffer.Current is { } offer && (offer.Kind.Packs[offer.Next].IsFree || Checkout.I.IsOpen);

    /// <summary>Called when the popup opens, so that it does not open by itself again on the same day.</summary>
    public static void OnSeen() => TimeServerManager.Throttle.Mark(LastSeenKey);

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
