using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.SocialScreens;

/// <summary>The rankings: the three best in their pots, all others below the bench on which these stand.</summary>
public sealed class RankingLayer : SocialLayer
{
    /// <summary>The list begins below the edge of the bench and ends above the tabs.</summary>
    const float BenchEdge = 838, BelowList = 239;
    const float LargestPane = 0.76f;
    const float PotGap = 0.12f, LookEvery = 0.5f;

    readonly Switcher whose = new("Players", "Teams", "Month") { Position = new(-195, 78), Size = new(620, 96) };
    readonly SeasonSign season = new() { Y = 812, Active = false };
    readonly Switcher where = new("World", "Country") { Position = new(375, 78), Size = new(250, 96) };
    readonly FlowerPot[] pots;
    readonly ListView<RankingRow> list;
    readonly SituationPane pane = new() { Pivot = new(0.5f, 0), Y = BenchEdge + 28, Active = false };
    readonly Spinner spinner = new() { Y = 1240, Size = new(130, 130), Active = false };
    /// <summary>What was seen last of each ranking; it is shown until the cloud has answered anew.</summary>
    readonly Dictionary<(int Whose, string Country, string Season), IReadOnlyList<RankingRow>> known = [];
    Situation? kept;
    Routine? loading;
    bool isOpen, isLanding;

    public RankingLayer() : base("Ranking")
    {
        var player = Kind(() => new PlayerRow("Level", Open));
        var star = Kind(() => new PlayerRow("Stars", Open));
        var team = Kind(() => new TeamRow(Open));
        var gap = Kind(() => new GapRow());
        pots = [new(0) { Y = 780 }, new(1) { Position = new(-360, 780) }, new(2) { Position = new(360, 780) }];
        Children =
        [
            new Image(SeasonArt.Of("ranking/lawn")) { Anchor = Anchor.Fill, Size = default, IsOpaque = true },
            list = new(row => row.Entry is null ? gap : IsTeams ? team : IsMonth ? star : player)
            {
                Anchor = Anchor.Fill, Size = new(-80, -BenchEdge - BelowList), Y = (BenchEdge - BelowList) / 2, Before = 38, After = 60,
                IsRanking = true, IsPinned = row => row.IsOwn, PinnedBelow = 15,
                Children = [new Image(SeasonArt.Of("ranking/lawn-edge")) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) }],
            },
            spinner, pane,
            new Image(SeasonArt.Of("ranking/flower-bench")) { Y = 734, Pivot = new(0.5f, 0) },
            season, pots[1], pots[2], pots[0], whose, where,
        ];
        where.ShowPicture(0, "icons/globe");
        whose.Changed += _ =>
        {
            season.Active = IsMonth;
            if (IsMonth) season.Open();
            Track();
            Renew();
        };
        season.Changed += Renew;
        where.Changed += _ => Renew();
        pane.Answered += Answer;
    }

    static int Level => FirebaseRemoteConfigMgr.LeaderboardEnable;

    bool IsTeams => whose.Chosen == 1;
    bool IsMonth => whose.Chosen == 2;

    /// <summary>What the numbers mean; those of teams have no name.</summary>
    string Caption => IsTeams ? "" : IsMonth ? "Stars" : "Level";

    string Country => where.Chosen == 1 ? SocialAccountData.UserCountry : "";

    (int, string, string) View => (whose.Chosen, Country, season.Shown?.Id ?? "");

    public override void Open()
    {
        (isOpen, isLanding) = (true, true);
        Track();
        Renew();
    }

    public override void Close()
    {
        isOpen = false;
        loading?.Cancel();
    }

    /// <summary>Somebody may have signed in meanwhile, or the way to the cloud may be open again.</summary>
    protected override void OnCreate() => Scope.Every(LookEvery, () =>
    {
        if (isOpen && SocialAccountData.SituationFrom(Level) != kept) Renew();
    });

    void Track() => ITracking.I?.TrackEvent(IsTeams ? "leaderboard_team_view" : "leaderboard_view");

    void Renew()
    {
        loading?.Cancel();
        kept = SocialAccountData.SituationFrom(Level);
        where.ShowPicture(1, Countries.I.Find(SocialAccountData.UserCountry).Flag);
        if (kept is { } situation)
        {
            // While the line is cut, what was seen before is better than nothing.
            if (situation == Situation.Offline && known.TryGetValue(View, out var former)) Show(former);
            else Keep(situation);
            return;
        }
        loading = Run(Load());
    }

    IEnumerator<Wait> Load()
    {
        var view = View;
        if (known.GetValueOrDefault(view) is { } former) Show(former);
        else Keep(null);
        RankingBoard board = IsTeams ? Rankings.I.Teams : IsMonth ? Rankings.I.Stars : Rankings.I.Players;
        IReadOnlyList<RankingRow>? rows = null;
        yield return Wait.For(IsMonth && season.Shown is { } past
            ? Rankings.I.Stars.Load(past, answer => rows = answer) : board.Load(Country, answer => rows = answer));
        if (rows is not null) Show(known[view] = rows);
        else if (!known.ContainsKey(view)) Keep(Situation.Failed);
    }

    void Show(IReadOnlyList<RankingRow> rows)
    {
        if (rows.Count == 0)
        {
            Keep(Situation.Empty);
            return;
        }
        (spinner.Active, pane.Active, list.Active) = (false, false, true);
        for (var i = 0; i < pots.Length; i++) pots[i].Show(i < rows.Count ? rows[i] : null, IsTeams, Caption, Open);
        list.Items = [.. rows.Skip(pots.Length)];
        if (isLanding) Land();
    }

    /// <summary>Shows why nobody is seen, or nothing at all for as long as the cloud is asked.</summary>
    void Keep(Situation? situation)
    {
        list.Items = [];
        (spinner.Active, pane.Active, list.Active) = (situation is null, situation is not null, false);
        // Above a banner there is less room.
        pane.Zoom = Math.Min(LargestPane, (Area.Height - BenchEdge - BelowList) / (pane.Height + 50));
        foreach (var pot in pots) pot.Show(null, IsTeams, Caption, Open);
        if (situation is { } reason)
            pane.Show(reason, reason != Situation.Locked ? "" : SocialAccountData.UserLevel < Level ? $"Opens at level {Level}" : "Closed for now");
    }

    /// <summary>The third first, for whoever is best comes last.</summary>
    void Land()
    {
        isLanding = false;
        for (var i = 0; i < pots.Length; i++) pots[i].Land((pots.Length - 1 - i) * PotGap);
    }

    static Template<ListRow<RankingRow>> Kind(Func<ListRow<RankingRow>> build) => new("row", build);

    void Answer()
    {
        if (kept == Situation.Unnamed)
            SocialPopUpManager.ShowPopUp(new StateProfile(), no: () => ITracking.I?.TrackEvent("no_setting_profile_leaderboard"));
        else Renew();
    }

    void Open(RankingRow row)
    {
        if (IsTeams) Game.Find<ITeamCard>()?.Open(row.Entry!.Uid);
        else if (row.IsOwn) SocialPopUpManager.ShowPopUp(new StateProfile());
        else SocialPopUpManager.ShowPopUp(new VisitorCard(IsMonth ? Person.Of(row) with { Level = null } : Person.Of(row)));
    }
}
