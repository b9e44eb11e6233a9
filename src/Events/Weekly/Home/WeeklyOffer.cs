using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The week's offer, with a button on the home screen and a line in the shop.</summary>
public sealed class WeeklyOffer(WeeklyChallengeGameEvent week) : Feature
{
    public override HomeButton Button => new(HomeIcons.WeeklyOffer, "Offer", () => StateManager.I.Open(new OfferPopup(week)))
    {
        IsRight = true,
        IsShown = () => week.HasOffer,
        Text = () => week.TimeLeft is { } left ? TimeLeftText.Format(left) : "Offer",
    };

    public override ShopRow ShopRow => new("weeklyoffer", $"{week.Look.Name} Offer", Button);
}
