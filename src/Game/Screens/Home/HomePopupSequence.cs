using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Opens the popups and animations that are due on a visit of the home screen, one after the other, in the order of
/// <see cref="AutoOpenRules"/>.</summary>
public sealed class HomePopupSequence
{
    const float NextPopUpDelay = 0.35f;

    static readonly Stored<bool> hasAnnouncement = new("NewFeatureReady", false, StorageScope.Device);

    readonly HashSet<HomeStepKind> openedInRun = [], openedInVisit = [];
    (HomeStep Step, Feature? Owner)[] steps = [];
    /// <summary>UTC time of the last visit; the default if the time was not known then.</summary>
    DateTime lastVisit;

    public static HomePopupSequence I => Game.Current.Get(() => new HomePopupSequence());

    /// <summary>Index of the current visit since the game was started; -1 before the first.</summary>
    public int VisitIndex { get; private set; } = -1;

    /// <summary>Whether a level has announced a new feature that the home screen has not shown yet.</summary>
    public bool HasAnnouncement
    {
        get => hasAnnouncement.Value;
        set => hasAnnouncement.Value = value;
    }

    /// <summary>Lets the next visit of the home screen show a new feature. Returns false if there is none.</summary>
    public bool AnnounceNext()
    {
        var announcement = Features.I.Collect(feature => feature.Announcement is { WasAnnounced.Value: false } announcement && announcement.IsReady()
            ? announcement : null).FirstOrDefault();
        if (announcement is null) return false;
        announcement.WasAnnounced.Value = true;
        return HasAnnouncement = true;
    }

    /// <summary>Whether a new day has begun since the last visit, or the date of that visit was unknown. False while the date is
    /// unknown.</summary>
    public bool IsNewDay => TimeServerManager.I.Initialized && Day.DaysSince(lastVisit, TimeServerManager.I.UtcNow) != 0;

    /// <summary>Opens what the player has earned, what is due today, or else a new event, before the player starts a level. Returns null if there is
    /// nothing to open.</summary>
    public IEnumerator<Wait>? OpenBeforeLevel() =>
        OpenNext(rule => HasAnnouncement && rule.AfterAnnouncement == AutoOpen.IfNew ? AutoOpen.IfNew : rule.BeforeLevel);

    /// <summary>Called when the player enters the home screen. Opens what is due.</summary>
    /// <param name="homeSteps">Steps of the home screen itself, in addition to those of the features.</param>
    public IEnumerator<Wait> Play(float delay, params HomeStep[] homeSteps)
    {
        VisitIndex++;
        openedInVisit.Clear();
        Features.I.OnHomeOpened(VisitIndex);
        steps =
        [
            .. homeSteps.Select(step => (step, (Feature?)null)),
            .. Features.I.All.SelectMany(feature => (SafeCall.Try(feature, () => feature.HomeSteps.ToArray()) ?? []).Select(step => (step, feature))),
        ];
        yield return Wait.Seconds(delay);
        var isFirstVisit = VisitIndex == 0 || IsNewDay;
        if (TimeServerManager.I.Initialized) lastVisit = TimeServerManager.I.UtcNow;
        if (HasAnnouncement)
        {
            yield return Wait.For(OpenAll(rule => rule.AfterAnnouncement));
            // Events need a network. Without one, or if a new day has interrupted them, keep the announcement for the next visit.
            HasAnnouncement = IsNewDay || !TimeServerManager.CheckInternetConnection();
            if (!HasAnnouncement) yield break;
        }
        yield return Wait.For(OpenAll(isFirstVisit ? rule => rule.FirstVisit : rule => rule.LaterVisits));
    }

    /// <summary>Whether the home page is visible, and nothing is open above it or blocks input.</summary>
    internal static bool CanOpenPopUp() => StateManager.I is { IsHomeIdle: true, CurrentState: not StateHome { Pages.IsAtHome: false } };

    IEnumerator<Wait> OpenAll(Func<AutoOpenRule, AutoOpen> getFrequency)
    {
        while (true)
        {
            // Wait while anything else is open, for example a help page.
            yield return Wait.Until(CanOpenPopUp);
            // A popup may have been open since yesterday. What is due today comes before the rest.
            if (IsNewDay || OpenNext(getFrequency) is not { } routine) yield break;
            yield return Wait.For(routine);
            yield return Wait.Seconds(NextPopUpDelay);
        }
    }

    IEnumerator<Wait>? OpenNext(Func<AutoOpenRule, AutoOpen> getFrequency)
    {
        foreach (var rule in AutoOpenRules.All)
        {
            var frequency = getFrequency(rule);
            if (!CanOpen(rule, frequency) || Open(rule.Kind) is not { } routine) continue;
            openedInVisit.Add(rule.Kind);
            openedInRun.Add(rule.Kind);
            if (frequency is AutoOpen.IfNew or AutoOpen.OneOfThese) rule.Shown?.Value = "Showed";
            if (StateManager.I.IsPopUpShowing) StateManager.I.BlockInputBriefly();
            return routine;
        }
        return null;
    }

    bool CanOpen(AutoOpenRule rule, AutoOpen frequency) => (GameData.GetCurrentLevel() > 0 || rule.Kind == HomeStepKind.Update) && frequency switch
    {
        AutoOpen.Never => false,
        AutoOpen.Repeatedly => true,
        AutoOpen.OncePerRun => !openedInRun.Contains(rule.Kind),
        AutoOpen.IfNew when rule.Shown is { Exists: true } => false,
        AutoOpen.OneOfThese => !AutoOpenRules.All.Any(other => other.FirstVisit == AutoOpen.OneOfThese && openedInVisit.Contains(other.Kind)),
        _ => !openedInVisit.Contains(rule.Kind),
    };

    IEnumerator<Wait>? Open(HomeStepKind kind)
    {
        foreach (var (step, owner) in steps.Where(each => each.Step.Kind == kind))
        {
            if ((owner is null ? step.Open() : SafeCall.Try(owner, step.Open)) is not { } routine) continue;
            // A feature that the player has seen is not announced as new.
            owner?.Announcement?.WasAnnounced.Value = true;
            return routine;
        }
        return null;
    }
}
