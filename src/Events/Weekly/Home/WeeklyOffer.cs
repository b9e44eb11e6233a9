using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The button of the offer that belongs to the week.</summary>
public sealed class WeeklyOffer(WeeklyChallengeGameEvent week) : Feature
{
    public override HomeDoor Door => new(HomeIcons.WeeklyOffer, "Offer", () => StateManager.I.Open(new OfferPopup()))
    {
        IsRight = true,
        IsShown = () => week.HasOffer,
    };
}
