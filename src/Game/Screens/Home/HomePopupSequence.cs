using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Opens by itself what is due on a visit of the home screen, one thing at a time: when that is over, it looks for the next.</summary>
public sealed class HomePopupSequence
{
    const float LookAgain = 0.35f;

    static readonly Stored<bool> hasNews = new("NewFeatureReady", false, Fate.Device);

    /// <summary>After a level that announced something new.</summary>
    static readonly HomeMoment[] afterNews =
    [
        HomeMoment.Update, HomeMoment.FlyIns, HomeMoment.FullChest, HomeMoment.PendingRewards,
        HomeMoment.MissionPass, HomeMoment.WeeklyChallenge, HomeMoment.Tournament, HomeMoment.GuildInvitation,
    ];

    static readonly HomeMoment[] onFirstVisit =
    [
        HomeMoment.Update, HomeMoment.FlyIns, HomeMoment.FullChest, HomeMoment.PendingRewards,
        HomeMoment.DailyReward, HomeMoment.WeeklyChallenge, HomeMoment.Tournament,
    ];

    static readonly HomeMoment[] onLaterVisits =
    [
        HomeMoment.FlyIns, HomeMoment.FullChest, HomeMoment.PendingRewards,
        HomeMoment.EventOffer, HomeMoment.WeeklyChallenge, HomeMoment.Tournament,
        HomeMoment.NoAdsOffer, HomeMoment.SpecialOffer, HomeMoment.PiggyBank, HomeMoment.Rating,
    ];

    /// <summary>Offers that a run sees once at the most.</summary>
    static readonly HomeMoment[] rare = [HomeMoment.NoAdsOffer, HomeMoment.PiggyBank, HomeMoment.Rating];

    /// <summary>What may come several times in one visit: each chest, each box.</summary>
    static readonly HomeMoment[] repeated = [HomeMoment.FullChest, HomeMoment.PendingRewards];

    readonly HashSet<HomeMoment> offered = [];
    readonly HashSet<HomeMoment> openedInVisit = [];
    HomeMoment[] order = [];

    public static HomePopupSequence I => Game.Current.Get(() => new HomePopupSequence());

    /// <summary>The present visit of this run, counted from 0.</summary>
    public int Visit { get; private set; } = -1;

    /// <summary>The last level announced something new, which the coming visit shows first.</summary>
    public bool HasNews
    {
        get => hasNews.Value;
        set => hasNews.Value = value;
    }

    /// <summary>Announces the first news that is ready and was not told yet; false when there is none.</summary>
    public bool AnnounceNews()
    {
        var news = Features.I.Ask(feature => feature.News is { WasAnnounced.Value: false } news && news.IsReady() ? news : null).FirstOrDefault();
        news?.WasAnnounced.Value = true;
        return HasNews = news is not null;
    }

    /// <summary>The player has come home: opens one thing after the other until nothing more is due.</summary>
    /// <param name="own">What the home screen itself has to show, beside the features.</param>
    public IEnumerator<Wait> Play(float firstLook, params HomeStep[] own)
    {
        Visit++;
        order = HasNews ? afterNews : Visit == 0 ? onFirstVisit : onLaterVisits;
        HasNews = false;
        openedInVisit.Clear();
        Features.I.OnHome(Visit);
        var steps = own.Select(step => (Step: step, Owner: (Feature?)null))
            .Concat(Features.I.All.SelectMany(feature => (Features.Guard(feature, () => feature.Steps.ToArray()) ?? []).Select(step => (step, (Feature?)feature))))
            .ToArray();
        yield return Wait.Seconds(firstLook);
        while (true)
        {
            // What the player has opened meanwhile is waited for.
            yield return Wait.Until(() => StateManager.I is { IsBusy: false, CurrentStateName: "Home", ShowingPopups.Count: 0 });
            if (OpenNext(steps) is not { } opened) yield break;
            yield return Wait.For(opened);
            yield return Wait.Seconds(LookAgain);
        }
    }

    IEnumerator<Wait>? OpenNext((HomeStep Step, Feature? Owner)[] steps)
    {
        foreach (var moment in GameData.GetCurrentLevel() == 0 ? [] : order)
        {
            var mark = Mark(moment);
            if (order == afterNews && mark is { Exists: true }) continue;
            if (offered.Contains(moment) || openedInVisit.Contains(moment) || Open(steps, moment) is not { } opened) continue;
            if (!repeated.Contains(moment)) openedInVisit.Add(moment);
            if (rare.Contains(moment)) offered.Add(moment);
            if (order != onLaterVisits) mark?.Value = "Showed";
            // The first visit is short: what the player has earned, and one thing more.
            if (order == onFirstVisit && moment > HomeMoment.PendingRewards) order = [];
            return opened;
        }
        return null;
    }

    static IEnumerator<Wait>? Open((HomeStep Step, Feature? Owner)[] steps, HomeMoment moment) =>
        steps.Where(each => each.Step.Moment == moment)
            .Select(each => each.Owner is { } owner ? Features.Guard(owner, each.Step.Open) : each.Step.Open())
            .FirstOrDefault(opened => opened is not null);

    /// <summary>Where it is written down that an event was shown, so that it counts as new only once.</summary>
    static Stored<string>? Mark(HomeMoment moment) => moment switch
    {
        HomeMoment.MissionPass => new("AutoShowMP", "", Fate.Device),
        HomeMoment.WeeklyChallenge => new("AutoShowWC", "", Fate.Device),
        HomeMoment.Tournament => new("AutoShowTour", "", Fate.Device),
        _ => null,
    };
}
