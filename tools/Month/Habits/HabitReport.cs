using Trillium.App;
using Trillium.DailyReward;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Shop;
using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>Records whether a player got and saw what was due on the days on which they have won a level.</summary>
sealed class HabitReport
{
    readonly HashSet<DateTime> winDays = [], rewardDays = [], feastDays = [], mapDays = [];
    /// <summary>Names of the feasts, and of the season's gifts.</summary>
    readonly HashSet<string> events = [], seenEvents = [];
    /// <summary>Months of the Mission Pass with earned gifts in which its road could be opened, and those in which it was open. Only these are
    /// paid.</summary>
    readonly HashSet<int> passMonths = [], paidPassMonths = [];
    int previousLevel;
    DateTime firstDay;

    static DateTime Today => GameData.Now.Date;

    /// <summary>The feast whose map can be opened now; null if there is none.</summary>
    static SpecialWeekMasterData? Feast => SpecialWeekManager.I.MasterData is { } week && !SpecialWeekManager.IsNotEnoughLevel(week) ? week : null;

    /// <summary>Whether the player has missed anything.</summary>
    public bool HasFaults => !rewardDays.IsSupersetOf(winDays) || !seenEvents.IsSupersetOf(events) || !paidPassMonths.IsSupersetOf(passMonths);

    /// <summary>Call this at least once after each win.</summary>
    public void Update()
    {
        if (firstDay == default) (firstDay, previousLevel) = (Today, GameData.GetCurrentLevel());
        if (ClaimStreak.GetToday(GameData.UtcNow).Claimable != Claim.Normal) rewardDays.Add(Today);
        var pass = Features.I.Get<MissionPassGameEvent>();
        if (pass is { Config: not null, IsLocked: false, State.Position.Index: > 0 }) passMonths.Add(pass.SeasonNumber);
        if (pass.Progress.OpenCount > 0) paidPassMonths.Add(pass.SeasonNumber);
        if (GameData.GetCurrentLevel() == previousLevel) return;
        previousLevel = GameData.GetCurrentLevel();
        // The daily reward begins on the second day.
        if (Today != firstDay) winDays.Add(Today);
        if (EventOffer.Current is { } offer) events.Add(offer.Kind.Title);
        if (Feast is not { } week) return;
        events.Add(week.Type.DisplayName);
        feastDays.Add(Today);
    }

    /// <summary>Call this when the player sees a popup.</summary>
    public void OnSeen(PopUp popUp)
    {
        if (popUp is StateEventOffer && EventOffer.Current is { } offer) seenEvents.Add(offer.Kind.Title);
        if (popUp is not StateSpecialWeek || Feast is not { } week) return;
        seenEvents.Add(week.Type.DisplayName);
        mapDays.Add(Today);
    }

    public override string ToString() =>
        $"reward {Count(rewardDays, winDays)} days  feast {Count(mapDays, feastDays)} days  pass {Count(paidPassMonths, passMonths)} months"
        + string.Concat(winDays.Except(rewardDays).Take(1).Select(day => $"  no reward on {day:yyyy-MM-dd}"))
        + string.Concat(events.Except(seenEvents).Select(name => $"  {name} not seen"));

    static string Count<T>(HashSet<T> seen, HashSet<T> due) => $"{due.Count(seen.Contains),2} of {due.Count,2}";
}
