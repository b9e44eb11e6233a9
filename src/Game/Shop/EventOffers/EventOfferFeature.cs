using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Adds the season's chain of gifts to the home screen and to the shop.</summary>
public sealed class EventOfferFeature : Feature
{
    public const string PopUpName = "StateEventOffer";

    /// <summary>Storage key of the day on which the popup was last opened.</summary>
    const string LastSeenKey = "AutoShowEventOffer";

    public override HomeButton Button => new(BuildIcon, "Gifts", Open)
    {
        IconKey = () => EventOffer.Current?.Kind,
        IsOnRightSide = true,
        IsShown = () => EventOffer.Current is not null,
        Title = () => EventOffer.Current?.Kind.Title ?? "Gifts",
        Text = () => EventOffer.Current is { } offer ? TimeLeftText.Format(offer.TimeLeft) : "Gifts",
        BadgeCount = () => CanClaim ? 1 : 0,
    };

    public override ShopRow ShopRow => new("eventoffer", EventOffer.Current?.Kind.Title ?? "Gifts", Button);

    public override IEnumerable<HomeStep> HomeSteps =>
        [HomeStep.ForPopUp(HomeStepKind.EventOffer, () => CanClaim && TimeServerManager.Throttle.IsNewDay(LastSeenKey), PopUpName)];

    /// <summary>Whether the next gift can be claimed now.</summary>
    static bool CanClaim => EventOffer.Current is { } offer && (offer.Kind.Packs[offer.NextIndex].IsFree || Checkout.I.IsOpen);

    /// <summary>Called when the popup opens, so that it does not open by itself again on the same day.</summary>
    public static void OnSeen() => TimeServerManager.Throttle.RecordNow(LastSeenKey);

    /// <summary>Opens the popup, unless the offer has ended since the button was last updated.</summary>
    static void Open()
    {
        if (EventOffer.Current is not null) StateManager.I.LoadPopup(PopUpName);
    }

    static Box BuildIcon()
    {
        var icon = new Icon((EventOffer.Current?.Kind ?? EventOfferKind.All[0]).GetPicture("button"));
        icon.Add(new Wobble { Strength = 0.25f });
        return icon;
    }
}
