using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows the rankings: the top three as flower pots on a bench, and other places in a list below it.</summary>
public sealed class RankingLayer : SocialLayer
{
    /// <summary>Y position of the list's upper edge, and height of the space below the list for the home screen's tabs.</summary>
    const float ListTop = 838, BottomMargin = 239;
    const float MaxPlaceholderZoom = 0.76f;
    const float PotDelay = 0.12f, CheckInterval = 0.5f;
    const int TeamBoard = 1, MonthBoard = 2;

    /// <summary>Seconds for which the previous ranking stays while another one loads. Most answers arrive sooner, and an empty page would flash.</summary>
    const float SpinnerDelay = 0.2f;

    /// <summary>Age at which an open ranking is loaded again: the window may stay open for days.</summary>
    static readonly TimeSpan maxAge = TimeSpan.FromMinutes(5);

    readonly SegmentedControl boardSwitcher = new("Players", "Teams", "Month") { Position = new(-195, 78), Size = new(620, 96) };
    readonly MonthSelector monthSelector = new() { Y = 812, Active = false };
    readonly SegmentedControl countrySwitcher = new("World", "Country") { Position = new(375, 78), Size = new(250, 96) };
    readonly FlowerPot[] pots;
    readonly ListView<RankingRow> list;
    readonly PlaceholderPanel placeholder = new() { Pivot = new(0.5f, 0), Y = ListTop + 28, Active = false };
    readonly Spinner spinner = new() { Y = 1240, Size = new(130, 130), Active = false };
    /// <summary>The rows last loaded for each ranking, shown until newer ones have been loaded.</summary>
    readonly Dictionary<(int Board, string Country, string Month), IReadOnlyList<RankingRow>> cache = [];
    PlaceholderReason? obstacle;
    Routine? loadRoutine;
    /// <summary>Index of the ranking to which the visible rows belong. While another one loads, it is not the selected one.</summary>
    int shownBoard;
    bool isOpen, willAnimatePots;
    long loadedAt;

    public RankingLayer() : base("Ranking")
    {
        var playerTemplate = CreateTemplate(() => new PlayerRow("Level", Open));
        var starTemplate = CreateTemplate(() => new PlayerRow("Stars", Open));
        var teamTemplate = CreateTemplate(() => new TeamRow(Open));
        var gapTemplate = CreateTemplate(() => new GapRow());
        pots = [new(0) { Y = 780 }, new(1) { Position = new(-360, 780) }, new(2) { Position = new(360, 780) }];
        Children =
        [
            new Image(SeasonArt.FindPicture("ranking/lawn")) { Pivot = new(0.5f, 0), IsOpaque = true },
            list = new(row => row.Entry is null ? gapTemplate : shownBoard == TeamBoard ? teamTemplate : shownBoard == MonthBoard ? starTemplate
                : playerTemplate)
            {
                Anchor = Anchor.Fill, Size = new(-80, -ListTop - BottomMargin), Y = (ListTop - BottomMargin) / 2, SpaceBefore = 38, SpaceAfter = 60,
                IsRanking = true, IsPinned = row => row.IsOwn, PinnedTopMargin = 15,
                Children = [new Image(SeasonArt.FindPicture("ranking/lawn-edge")) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) }],
            },
            spinner, placeholder,
            new Image(SeasonArt.FindPicture("ranking/flower-bench")) { Y = 734, Pivot = new(0.5f, 0), ContinuesAtSides = true },
            monthSelector, pots[1], pots[2], pots[0], boardSwitcher, countrySwitcher,
        ];
        countrySwitcher.ShowPicture(0, "icons/globe");
        boardSwitcher.SelectionChanged += _ =>
        {
            monthSelector.Active = ShowsMonth;
            if (ShowsMonth) monthSelector.Reset();
            TrackView();
            Reload();
        };
        monthSelector.Changed += Reload;
        countrySwitcher.SelectionChanged += _ => Reload();
        placeholder.ButtonClicked += OnPlaceholderClicked;
    }

    static int MinLevel => FirebaseRemoteConfigMgr.LeaderboardUnlockLevel;

    bool ShowsTeams => boardSwitcher.SelectedIndex == TeamBoard;
    bool ShowsMonth => boardSwitcher.SelectedIndex == MonthBoard;

    /// <summary>The past month whose ranking is shown; null for a current ranking.</summary>
    SeasonalHistory? PastMonth => ShowsMonth ? monthSelector.Selected : null;

    /// <summary>Text in front of the scores on the flower pots; empty for teams.</summary>
    string Caption => ShowsTeams ? "" : ShowsMonth ? "Stars" : "Level";

    string Country => countrySwitcher.SelectedIndex == 1 ? SocialAccountData.UserCountry : "";

    (int, string, string) CacheKey =>
        (boardSwitcher.SelectedIndex, Country, PastMonth?.Id ?? (ShowsMonth ? StarBoard.GetName(FirebaseManager.Now) : ""));

    public override void Open()
    {
        (isOpen, willAnimatePots) = (true, true);
        TrackView();
        Reload();
    }

    public override void Close()
    {
        isOpen = false;
        loadRoutine?.Cancel();
    }

    /// <summary>Checks regularly whether the rankings can be shown now, and whether they are outdated.</summary>
    protected override void OnCreate() => Scope.Every(CheckInterval, () =>
    {
        if (isOpen && (SocialAccountData.FindObstacle(MinLevel) != obstacle || Game.Time.GetElapsedTime(loadedAt) > maxAge)) Reload();
    });

    void TrackView() => ITracking.I?.TrackEvent(ShowsTeams ? "leaderboard_team_view" : "leaderboard_view");

    void Reload()
    {
        loadRoutine?.Cancel();
        loadedAt = Game.Time.GetTimestamp();
        obstacle = SocialAccountData.FindObstacle(MinLevel);
        countrySwitcher.ShowPicture(1, Countries.I.Find(SocialAccountData.UserCountry).Flag);
        // For past months, the cloud keeps only the worldwide ranking.
        countrySwitcher.Active = PastMonth is null;
        if (obstacle is { } reason)
        {
            // Without a connection, the last known rows are better than none.
            if (reason == PlaceholderReason.Offline && cache.TryGetValue(CacheKey, out var cached)) Show(cached);
            else ShowPlaceholder(reason);
            return;
        }
        if (ShowsMonth) monthSelector.Load();
        loadRoutine = Run(Load());
    }

    IEnumerator<Wait> Load()
    {
        var key = CacheKey;
        var isLoading = true;
        if (cache.GetValueOrDefault(key) is { } cached) Show(cached);
        else if (list.Items.Count == 0) ShowPlaceholder(null);
        else Scope.After(SpinnerDelay, () =>
        {
            if (isLoading) ShowPlaceholder(null);
        });
        RankingBoard board = ShowsTeams ? Rankings.I.Teams : ShowsMonth ? Rankings.I.Stars : Rankings.I.Players;
        IReadOnlyList<RankingRow>? rows = null;
        try
        {
            yield return Wait.For(PastMonth is { } pastMonth
                ? Rankings.I.Stars.Load(pastMonth, loaded => rows = loaded) : board.Load(Country, loaded => rows = loaded));
        }
        finally
        {
            isLoading = false;
        }
        if (rows is not null) Show(cache[key] = rows);
        else if (!cache.ContainsKey(key)) ShowPlaceholder(PlaceholderReason.Failed);
    }

    void Show(IReadOnlyList<RankingRow> rows)
    {
        if (rows.Count == 0)
        {
            ShowPlaceholder(PlaceholderReason.Empty);
            return;
        }
        shownBoard = boardSwitcher.SelectedIndex;
        (spinner.Active, placeholder.Active, list.Active) = (false, false, true);
        for (var i = 0; i < pots.Length; i++) pots[i].Show(i < rows.Count ? rows[i] : null, ShowsTeams, Caption, Open);
        list.Items = [.. rows.Skip(pots.Length)];
        if (willAnimatePots) AnimatePots();
    }

    /// <summary>Shows why there are no rows. Null means that they are still loading.</summary>
    void ShowPlaceholder(PlaceholderReason? reason)
    {
        list.Items = [];
        (spinner.Active, placeholder.Active, list.Active) = (reason is null, reason is not null, false);
        // An ad banner leaves less space, so the placeholder has to be smaller.
        placeholder.Zoom = Math.Min(MaxPlaceholderZoom, (Area.Height - ListTop - BottomMargin) / (placeholder.Height + 50));
        foreach (var pot in pots) pot.Show(null, ShowsTeams, Caption, Open);
        if (reason is { } known)
            placeholder.Show(known, known == PlaceholderReason.Locked && SocialAccountData.IsWaitingForLevel(MinLevel) ? $"Opens at level {MinLevel}" : "");
    }

    /// <summary>Lets the flower pots appear one after the other, the first place last.</summary>
    void AnimatePots()
    {
        willAnimatePots = false;
        for (var i = 0; i < pots.Length; i++) pots[i].AnimateIn((pots.Length - 1 - i) * PotDelay);
    }

    static Template<ListRow<RankingRow>> CreateTemplate(Func<ListRow<RankingRow>> build) => new("row", build);

    void OnPlaceholderClicked()
    {
        if (obstacle == PlaceholderReason.ProfileIncomplete)
            SocialPopUpManager.ShowPopUp(new StateProfile(), onNo: () => ITracking.I?.TrackEvent("no_setting_profile_leaderboard"));
        else Reload();
    }

    void Open(RankingRow row)
    {
        if (shownBoard == TeamBoard) Game.Find<ITeamCardOpener>()?.Open(row.Entry!.Uid);
        else if (row.IsOwn) SocialPopUpManager.ShowPopUp(new StateProfile());
        else SocialPopUpManager.ShowPopUp(new PlayerCard(shownBoard == MonthBoard ? Person.FromRow(row) with { Level = null } : Person.FromRow(row)));
    }
}
