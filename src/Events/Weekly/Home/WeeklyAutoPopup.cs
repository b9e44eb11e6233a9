using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Selects the popup that opens by itself on the home screen: the explanation on the first visit of a day, or the offer once a day while it
/// is available.</summary>
sealed class WeeklyAutoPopup(WeeklyChallengeGameEvent week)
{
    const string NotificationDateKey = "auto_show_notification", OfferDateKey = "auto_show_weekly_offer";

    bool wasOfferShown;

    /// <summary>Whether a level was played since the game was started.</summary>
    public bool HasPlayed { get; set; }

    public IEnumerator<Wait>? Open() => SelectPopup() is { } popUp ? HomeStep.WaitUntilClosed(StateManager.I.Open(popUp)) : null;

    PopUp? SelectPopup()
    {
        if (!week.CanTakePart || week.Position.IsComplete) return null;
        var throttle = TimeServerManager.Throttle;
        var isNew = throttle.Last(NotificationDateKey) is null && IGameEventManager.I.GetCurrentLevel() == week.LevelRequired;
        if (throttle.IsNewDay(NotificationDateKey) && (isNew || !HasPlayed))
        {
            throttle.Mark(NotificationDateKey);
            return new NotificationPopup(week);
        }
        var isFirst = throttle.Last(OfferDateKey) is null;
        if (!week.HasOffer || !Checkout.I.IsOpen || !throttle.IsNewDay(OfferDateKey) || !(isFirst || !HasPlayed || !wasOfferShown)) return null;
        throttle.Mark(OfferDateKey);
        wasOfferShown |= !isFirst;
        return new OfferPopup(week);
    }
}
