using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The offer that belongs to the week: its button at home and its line in the shop.</summary>
public sealed class WeeklyOffer(WeeklyChallengeGameEvent week) : Feature
{
    public override HomeDoor Door => new(HomeIcons.WeeklyOffer, "Offer", () => StateManager.I.Open(new OfferPopup(week)))
    {
        IsRight = true,
        IsShown = () => week.HasOffer,
        Text = () => week.TimeLeft is { } left ? TimeLeftText.Write(left) : "Offer",
    };

    public override ShopLine ShopLine => new("weeklyoffer", $"{week.Look.Name} Offer", Door);
}
