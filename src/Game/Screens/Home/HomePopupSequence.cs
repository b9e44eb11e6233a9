using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Opens by itself what is due on a visit of the home screen, one thing at a time: when that is over, it looks for the next.
/// <see cref="HomeOrder"/> tells in which order.</summary>
public sealed class HomePopupSequence
{
    const float LookAgain = 0.35f;

    static readonly Stored<bool> hasNews = new("NewFeatureReady", false, Fate.Device);

    readonly HashSet<HomeMoment> openedInRun = [], openedInVisit = [];
    (HomeStep Step, Feature? Owner)[] steps = [];

    public static HomePopupSequence I => Game.Current.Get(() => new HomePopupSequence());

    /// <summary>The present visit of this run, counted from 0.</summary>
    public int Visit { get; private set; } = -1;

    /// <summary>A level announced something new that home has not shown yet.</summary>
    public bool HasNews
    {
        get => hasNews.Value;
        set => hasNews.Value = value;
    }

    /// <summary>Announces the first news that is ready and was not told yet; false when there is none.</summary>
    public bool AnnounceNews()
    {
        var news = Features.I.Ask(feature => feature.News is { WasAnnounced.Value: false } news && news.IsReady() ? news : null).FirstOrDefault();
        if (news is null) return false;
        news.WasAnnounced.Value = true;
        return HasNews = true;
    }

    /// <summary>The player is about to go. What they have earned and the news open first; null when nothing of that waits.</summary>
    public IEnumerator<Wait>? SpeakFirst() => OpenNext(
        turn => turn.Moment is HomeMoment.FullChest or HomeMoment.PendingRewards ? Turn.EachTime
            : HasNews && turn.AfterNews == Turn.IfNew ? Turn.IfNew
            : Turn.Never, out _);

    /// <summary>The player has come home: opens one thing after the other until nothing more is due.</summary>
    /// <param name="own">What the home screen itself has to show, beside the features.</param>
    public IEnumerator<Wait> Play(float firstLook, params HomeStep[] own)
    {
        Visit++;
        openedInVisit.Clear();
        Features.I.OnHome(Visit);
        steps =
        [
            .. own.Select(step => (step, (Feature?)null)),
            .. Features.I.All.SelectMany(feature => (Guard.Try(feature, () => feature.Steps.ToArray()) ?? []).Select(step => (step, feature))),
        ];
        yield return Wait.Seconds(firstLook);
        if (HasNews)
        {
            yield return Wait.For(OpenAll(turn => turn.AfterNews));
            // Events open only with a network: the news waits for it, and the visit goes on like any other.
            HasNews = !TimeServerManager.CheckInternetConnection();
            // News from the run before must not cost the player the daily reward, which opens on the first visit alone.
            if (!HasNews && Visit > 0) yield break;
        }
        yield return Wait.For(OpenAll(Visit == 0 ? turn => turn.FirstVisit : turn => turn.LaterVisits));
    }

    /// <summary>Whoever looks at another tab is left alone until they come back.</summary>
    internal static bool IsFree() => StateManager.I is
    {
        IsBusy: false, IsShielded: false, CurrentStateName: "Home", ShowingPopups.Count: 0,
        CurrentState: not StateHome { Pages.IsAtHome: false },
    };

    IEnumerator<Wait> OpenAll(Func<HomeTurn, Turn> turnOf)
    {
        var last = Turn.Never;
        while (last != Turn.AsLast)
        {
            // What the player has opened meanwhile is waited for, be it a popup or a page of help.
            yield return Wait.Until(IsFree);
            if (OpenNext(turnOf, out last) is not { } opened) yield break;
            yield return Wait.For(opened);
            yield return Wait.Seconds(LookAgain);
        }
    }

    IEnumerator<Wait>? OpenNext(Func<HomeTurn, Turn> turnOf, out Turn turn)
    {
        turn = Turn.Never;
        foreach (var line in HomeOrder.Turns)
        {
            turn = turnOf(line);
            if (!MayOpen(line, turn) || Open(line.Moment) is not { } opened) continue;
            openedInVisit.Add(line.Moment);
            openedInRun.Add(line.Moment);
            if (turn is Turn.IfNew or Turn.AsLast) line.Shown?.Value = "Showed";
            if (StateManager.I.IsPopUpShowing) StateManager.I.Surprise();
            return opened;
        }
        return null;
    }

    bool MayOpen(HomeTurn line, Turn turn) => (GameData.GetCurrentLevel() > 0 || line.Moment == HomeMoment.Update) && turn switch
    {
        Turn.Never => false,
        Turn.EachTime => true,
        Turn.OnceARun => !openedInRun.Contains(line.Moment),
        Turn.IfNew when line.Shown is { Exists: true } => false,
        _ => !openedInVisit.Contains(line.Moment),
    };

    IEnumerator<Wait>? Open(HomeMoment moment)
    {
        foreach (var (step, owner) in steps.Where(each => each.Step.Moment == moment))
        {
            if ((owner is null ? step.Open() : Guard.Try(owner, step.Open)) is not { } opened) continue;
            // What the player has seen must not be announced as something new.
            owner?.News?.WasAnnounced.Value = true;
            return opened;
        }
        return null;
    }
}
