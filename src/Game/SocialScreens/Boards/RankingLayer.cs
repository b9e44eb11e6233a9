using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.SocialScreens;

/// <summary>Shows the rankings: the top three as flower pots on a bench, and all others in a list below it.</summary>
public sealed class RankingLayer : SocialLayer
{
    /// <summary>Top of the list at the edge of the bench, and space below the list for the tabs.</summary>
    const float BenchEdge = 838, BelowList = 239;
    const float MaxPlaceholderZoom = 0.76f;
    const float PotDelay = 0.12f, CheckInterval = 0.5f;

    readonly SegmentedControl boardSwitcher = new("Players", "Teams", "Month") { Position = new(-195, 78), Size = new(620, 96) };
    readonly SeasonSelector season = new() { Y = 812, Active = false };
    readonly SegmentedControl countrySwitcher = new("World", "Country") { Position = new(375, 78), Size = new(250, 96) };
    readonly FlowerPot[] pots;
    readonly ListView<RankingRow> list;
    readonly PlaceholderPanel placeholder = new() { Pivot = new(0.5f, 0), Y = BenchEdge + 28, Active = false };
    readonly Spinner spinner = new() { Y = 1240, Size = new(130, 130), Active = false };
    /// <summary>The last rows of each ranking, shown until newer ones have been loaded.</summary>
    readonly Dictionary<(int Board, string Country, string Season), IReadOnlyList<RankingRow>> cache = [];
    PlaceholderReason? obstacle;
    Routine? loading;
    bool isOpen, willAnimatePots;

    public RankingLayer() : base("Ranking")
    {
        var player = CreateTemplate(() => new PlayerRow("Level", Open));
        var star = CreateTemplate(() => new PlayerRow("Stars", Open));
        var team = CreateTemplate(() => new TeamRow(Open));
        var gap = CreateTemplate(() => new GapRow());
        pots = [new(0) { Y = 780 }, new(1) { Position = new(-360, 780) }, new(2) { Position = new(360, 780) }];
        Children =
        [
            new Image(SeasonArt.FindPicture("ranking/lawn")) { Anchor = Anchor.Fill, Size = default, IsOpaque = true },
            list = new(row => row.Entry is null ? gap : IsTeams ? team : IsMonth ? star : player)
            {
                Anchor = Anchor.Fill, Size = new(-80, -BenchEdge - BelowList), Y = (BenchEdge - BelowList) / 2, SpaceBefore = 38, SpaceAfter = 60,
                IsRanking = true, IsPinned = row => row.IsOwn, PinnedTopMargin = 15,
                Children = [new Image(SeasonArt.FindPicture("ranking/lawn-edge")) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) }],
            },
            spinner, placeholder,
            new Image(SeasonArt.FindPicture("ranking/flower-bench")) { Y = 734, Pivot = new(0.5f, 0) },
            season, pots[1], pots[2], pots[0], boardSwitcher, countrySwitcher,
        ];
        countrySwitcher.ShowPicture(0, "icons/globe");
        boardSwitcher.SelectionChanged += _ =>
        {
            season.Active = IsMonth;
            if (IsMonth) season.Open();
            Track();
            Reload();
        };
        season.Changed += Reload;
        countrySwitcher.SelectionChanged += _ => Reload();
        placeholder.ButtonClicked += OnPlaceholderClicked;
    }

    static int Level => FirebaseRemoteConfigMgr.LeaderboardEnable;

    bool IsTeams => boardSwitcher.SelectedIndex == 1;
    bool IsMonth => boardSwitcher.SelectedIndex == 2;

    /// <summary>Text in front of the scores. Those of teams have none.</summary>
    string Caption => IsTeams ? "" : IsMonth ? "Stars" : "Level";

    string Country => countrySwitcher.SelectedIndex == 1 ? SocialAccountData.UserCountry : "";

    (int, string, string) CacheKey => (boardSwitcher.SelectedIndex, Country, season.Selected?.Id ?? "");

    public override void Open()
    {
        (isOpen, willAnimatePots) = (true, true);
        Track();
        Reload();
    }

    public override void Close()
    {
        isOpen = false;
        loading?.Cancel();
    }

    /// <summary>The player may have signed in meanwhile, or the connection may have been restored.</summary>
    protected override void OnCreate() => Scope.Every(CheckInterval, () =>
    {
        if (isOpen && SocialAccountData.FindObstacle(Level) != obstacle) Reload();
    });

    void Track() => ITracking.I?.TrackEvent(IsTeams ? "leaderboard_team_view" : "leaderboard_view");

    void Reload()
    {
        loading?.Cancel();
        obstacle = SocialAccountData.FindObstacle(Level);
        countrySwitcher.ShowPicture(1, Countries.I.Find(SocialAccountData.UserCountry).Flag);
        if (obstacle is { } reason)
        {
            // Without a connection, the last known rows are better than none.
            if (reason == PlaceholderReason.Offline && cache.TryGetValue(CacheKey, out var cached)) Show(cached);
            else ShowPlaceholder(reason);
            return;
        }
        loading = Run(Load());
    }

    IEnumerator<Wait> Load()
    {
        var key = CacheKey;
        if (cache.GetValueOrDefault(key) is { } cached) Show(cached);
        else ShowPlaceholder(null);
        RankingBoard board = IsTeams ? Rankings.I.Teams : IsMonth ? Rankings.I.Stars : Rankings.I.Players;
        IReadOnlyList<RankingRow>? rows = null;
        yield return Wait.For(IsMonth && season.Selected is { } past
            ? Rankings.I.Stars.Load(past, answer => rows = answer) : board.Load(Country, answer => rows = answer));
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
        (spinner.Active, placeholder.Active, list.Active) = (false, false, true);
        for (var i = 0; i < pots.Length; i++) pots[i].Show(i < rows.Count ? rows[i] : null, IsTeams, Caption, Open);
        list.Items = [.. rows.Skip(pots.Length)];
        if (willAnimatePots) AnimatePots();
    }

    /// <summary>Shows why there are no rows; null while they are loading.</summary>
    void ShowPlaceholder(PlaceholderReason? reason)
    {
        list.Items = [];
        (spinner.Active, placeholder.Active, list.Active) = (reason is null, reason is not null, false);
        // A banner leaves less space.
        placeholder.Zoom = Math.Min(MaxPlaceholderZoom, (Area.Height - BenchEdge - BelowList) / (placeholder.Height + 50));
        foreach (var pot in pots) pot.Show(null, IsTeams, Caption, Open);
        if (reason is { } known)
            placeholder.Show(known,
                known != PlaceholderReason.Locked ? "" : SocialAccountData.UserLevel < Level ? $"Opens at level {Level}" : "Closed for now");
    }

    /// <summary>Begins with the third place and ends with the first.</summary>
    void AnimatePots()
    {
        willAnimatePots = false;
        for (var i = 0; i < pots.Length; i++) pots[i].Land((pots.Length - 1 - i) * PotDelay);
    }

    static Template<ListRow<RankingRow>> CreateTemplate(Func<ListRow<RankingRow>> build) => new("row", build);

    void OnPlaceholderClicked()
    {
        if (obstacle == PlaceholderReason.NameMissing)
            SocialPopUpManager.ShowPopUp(new StateProfile(), no: () => ITracking.I?.TrackEvent("no_setting_profile_leaderboard"));
        else Reload();
    }

    void Open(RankingRow row)
    {
        if (IsTeams) Game.Find<ITeamCard>()?.Open(row.Entry!.Uid);
        else if (row.IsOwn) SocialPopUpManager.ShowPopUp(new StateProfile());
        else SocialPopUpManager.ShowPopUp(new PlayerCard(IsMonth ? Person.FromRow(row) with { Level = null } : Person.FromRow(row)));
    }
}
