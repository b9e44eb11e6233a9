using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Home button and shop row for <see cref="OfferPopup"/>, which sells an hour in which found animals count twice.</summary>
public sealed class WeeklyOffer(WeeklyChallengeGameEvent week) : Feature
{
    public override HomeButton Button => new(() => IconAnimator.AddTo(HomeIcons.WeeklyOffer()), "Offer", () => StateManager.I.Open(new OfferPopup(week)))
    {
        IsOnRightSide = true,
        IsShown = () => week.HasOffer,
        Title = () => $"{week.Animal.Name} Offer",
        Text = () => week.TimeLeft is { } left ? TimeLeftText.Format(left) : "Offer",
    };

    public override ShopRow ShopRow => new("weeklyoffer", $"{week.Animal.Name} Offer", Button);
}
