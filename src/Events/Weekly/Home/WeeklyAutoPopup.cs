using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Opens an invitation to the weekly challenge or its <see cref="WeeklyOffer"/> automatically, each at most once a day.</summary>
sealed class WeeklyAutoPopup(WeeklyChallengeGameEvent week)
{
    const string NotificationDateKey = "auto_show_notification", OfferDateKey = "auto_show_weekly_offer";

    /// <summary>Whether the offer has opened automatically since the game was started. The player's very first offer does not count.</summary>
    bool wasOfferShown;

    /// <summary>Whether a level was played since the game was started.</summary>
    public bool HasPlayed { get; set; }

    /// <summary>Whether the challenge is new to the player: they have not seen the invitation on any device.</summary>
    public bool IsJustUnlocked =>
        TimeServerManager.Throttle.Last(NotificationDateKey) is null && IGameEventManager.I.GetCurrentLevel() == week.LevelRequired;

    /// <summary>Called when the offer opens, so that it does not open by itself again on the same day.</summary>
    public static void OnOfferSeen() => TimeServerManager.Throttle.RecordNow(OfferDateKey);

    public IEnumerator<Wait>? Open() => CreateDuePopup() is { } popUp ? HomeStep.WaitUntilClosed(StateManager.I.Open(popUp)) : null;

    /// <summary>Creates the popup that is due, and records that it was shown today. Returns null if none is due.</summary>
    PopUp? CreateDuePopup()
    {
        if (!week.IsAvailable || week.Position.IsComplete) return null;
        var throttle = TimeServerManager.Throttle;
        if (throttle.IsNewDay(NotificationDateKey) && (IsJustUnlocked || !HasPlayed))
        {
            throttle.RecordNow(NotificationDateKey);
            return new NotificationPopup(week);
        }
        var isFirstOffer = throttle.Last(OfferDateKey) is null;
        if (!week.HasOffer || !Checkout.I.IsOpen || !throttle.IsNewDay(OfferDateKey) || !(isFirstOffer || !HasPlayed || !wasOfferShown)) return null;
        wasOfferShown |= !isFirstOffer;
        return new OfferPopup(week);
    }
}
