using Trillium.App;
using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Opens by itself what is due on a visit of the home screen, one thing at a time: when that is closed, it looks for the next.
/// Each room fills the steps that are its own; an empty step has nothing due.</summary>
public sealed class HomePopupSequence
{
    /// <summary>After a level that announced something new.</summary>
    static readonly HomeStep[] afterNews =
    [
        HomeStep.Update, HomeStep.FlyIns, HomeStep.FullChest,
        HomeStep.MissionPass, HomeStep.WeeklyChallenge, HomeStep.Tournament, HomeStep.GuildInvitation,
    ];

    static readonly HomeStep[] onFirstVisit =
        [HomeStep.Update, HomeStep.FlyIns, HomeStep.FullChest, HomeStep.DailyReward, HomeStep.WeeklyChallenge, HomeStep.Tournament];

    static readonly HomeStep[] onLaterVisits =
    [
        HomeStep.FlyIns, HomeStep.FullChest, HomeStep.EventOffer, HomeStep.WeeklyChallenge, HomeStep.Tournament,
        HomeStep.NoAdsOffer, HomeStep.SpecialOffer, HomeStep.PiggyBank, HomeStep.Rating,
    ];

    /// <summary>Offers that a run sees once at the most.</summary>
    static readonly HomeStep[] rare = [HomeStep.NoAdsOffer, HomeStep.PiggyBank, HomeStep.Rating];

    readonly Dictionary<HomeStep, Func<bool>> steps = [];
    readonly HashSet<HomeStep> offered = [];
    HomeStep[] order = [];
    Routine? pending;

    public static HomePopupSequence I => Game.Current.Get(() => new HomePopupSequence());

    /// <summary>The present visit of this run, counted from 0.</summary>
    public int Visit { get; private set; } = -1;

    /// <summary>The last level announced something new, which the coming visit shows first.</summary>
    public bool HasNews { get; set; }

    /// <param name="tryOpen">Opens it if it is due, and answers whether it did.</param>
    public void Fill(HomeStep step, Func<bool> tryOpen) => steps[step] = tryOpen;

    /// <summary>The player has come home.</summary>
    public void Begin()
    {
        Visit++;
        order = HasNews ? afterNews : Visit == 0 ? onFirstVisit : onLaterVisits;
        HasNews = false;
    }

    /// <summary>A level starts: nothing may open over it any more.</summary>
    public void End()
    {
        pending?.Cancel();
        order = [];
    }

    /// <summary>Looks in a moment for the next thing that is due.</summary>
    public void LookAfter(float seconds)
    {
        pending?.Cancel();
        if (order.Length > 0) pending = Game.Current.Scope.Run(Look(seconds), "home's popups");
    }

    IEnumerator<Wait> Look(float seconds)
    {
        yield return Wait.Seconds(seconds);
        yield return Wait.Until(() => !StateManager.I.IsBusy);
        // Where the player has opened something meanwhile, its closing leads here again.
        if (StateManager.I is { CurrentStateName: "Home", IsPopUpShowing: false }) OpenNext();
    }

    void OpenNext()
    {
        foreach (var step in GameData.GetCurrentLevel() == 0 ? [] : order)
        {
            var mark = Mark(step);
            if (order == afterNews && mark is { Exists: true }) continue;
            if (offered.Contains(step) || !steps.TryGetValue(step, out var tryOpen) || !tryOpen()) continue;
            if (rare.Contains(step)) offered.Add(step);
            if (order != onLaterVisits && mark is not null) mark.Value = "Showed";
            // The first visit is short: chests, and one thing more.
            if (order == onFirstVisit && step > HomeStep.FullChest) order = [];
            return;
        }
        order = [];
    }

    /// <summary>Where it is written down that an event was shown, so that it counts as new only once.</summary>
    static Stored<string>? Mark(HomeStep step) => step switch
    {
        HomeStep.MissionPass => new("AutoShowMP", "", Fate.Device),
        HomeStep.WeeklyChallenge => new("AutoShowWC", "", Fate.Device),
        HomeStep.Tournament => new("AutoShowTour", "", Fate.Device),
        _ => null,
    };
}
