using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Which popup of the week opens by itself at home: the news on the first visit of a day, the offer once a day, while it can be
/// taken.</summary>
sealed class Invitation(WeeklyChallengeGameEvent week)
{
    const string NewsDate = "auto_show_notification", OfferDate = "auto_show_weekly_offer";

    bool hasOffered;

    /// <summary>A level was played since the game was opened.</summary>
    public bool HasPlayed { get; set; }

    public IEnumerator<Wait>? Open() => Next() is { } popUp ? HomeStep.UntilClosed(StateManager.I.Open(popUp)) : null;

    PopUp? Next()
    {
        if (!week.IsWithinReach || week.Position.IsComplete) return null;
        var days = TimeServerManager.Throttle;
        var isNew = days.Last(NewsDate) is null && IGameEventManager.I.GetCurrentLevel() == week.LevelRequired;
        if (days.IsNewDay(NewsDate) && (isNew || !HasPlayed))
        {
            days.Mark(NewsDate);
            return new NotificationPopup(week);
        }
        var isFirst = days.Last(OfferDate) is null;
        if (!week.HasOffer || !Checkout.I.IsOpen || !days.IsNewDay(OfferDate) || !(isFirst || !HasPlayed || !hasOffered)) return null;
        days.Mark(OfferDate);
        hasOffered |= !isFirst;
        return new OfferPopup(week);
    }
}
