using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Lists teams with free places, searches teams by name, and creates new ones.</summary>
sealed class TeamSearch : Box
{
    /// <summary>Y positions of the paper and the list on it, and space below the list.</summary>
    const float PaperTop = 662, ListTop = 812, BottomMargin = 428;
    const int PageSize = 10, MinSearchLength = 3;

    readonly InputField searchField = new("Name of a team") { Position = new(-58, 740), Size = new(836, 92), MaxLength = TeamRules.GuildNameLimit };
    readonly Picnic picnic = new() { Y = 366 };
    readonly ListView<GuildInfo> list;
    readonly Label emptyLabel, neighbourLabel;
    Routine? loadRoutine;
    /// <summary>Whether the list shows the result of a search, which has no further pages.</summary>
    bool showsSearchResult;

    public TeamSearch() : base("teams")
    {
        Anchor = Anchor.Fill;
        Children =
        [
            picnic,
            new Box
            {
                Y = 106, Size = new(648, 104),
                Children =
                [
                    new Skin("kit/bubble"), new Image("kit/bubble-tail") { Anchor = Anchor.Bottom, Y = 8 },
                    new Label("Come and sit with us!", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold })
                    {
                        Anchor = Anchor.Center, Y = -4,
                    },
                ],
            },
            new Image("chat/sheet") { Y = PaperTop, Pivot = new(0.5f, 0), Size = new(1028, 1920 - PaperTop) },
            searchField,
            new RoundButton("icons/search", Look.Sky) { Position = new(428, 744), Size = new(100, 109), OnClick = Search },
            new Box
            {
                Anchor = Anchor.Fill, Y = (ListTop - BottomMargin) / 2, Size = new(-72, -ListTop - BottomMargin),
                Children = [new Skin(SeasonArt.FindPicture("chat/ground"))],
            },
            list = new(() => new JoinRow(team => SocialGuildManager.I.Open(team.Id)))
            {
                Anchor = Anchor.Fill, Y = (ListTop - BottomMargin) / 2, Size = new(-112, -ListTop - BottomMargin - 8), Gap = 10, SpaceBefore = 18,
                SpaceAfter = 24,
                EmptyContent = emptyLabel = new("", Look.SecondaryText with { Size = 42 }) { Anchor = Anchor.Center },
                Children = [new ScrollBar()],
            },
            neighbourLabel = new("Many members are neighbours, invented by the game", Look.SecondaryText with { Size = 32 })
            {
                Anchor = Anchor.Bottom, Y = -397, Active = false,
            },
            new PushButton("CREATE A TEAM", Look.Sky)
            {
                Anchor = Anchor.Bottom, Y = -298, Size = new(700, 136), FontSize = 66,
                OnClick = () => SocialPopUpManager.ShowPopUp(new TeamForm(hasNeighbours: neighbourLabel.Active)),
            },
        ];
        searchField.Confirmed += Search;
        list.MoreRequested += LoadMore;
    }

    public bool HasTeams => list.Items.Count > 0;

    protected override void OnCreate()
    {
        GuildListener.I.OnGetInfo += ReloadAfterFailure;
        GuildListener.I.OnSendApplication += ReloadAfterFailure;
    }

    protected override void OnDestroy()
    {
        GuildListener.I.OnGetInfo -= ReloadAfterFailure;
        GuildListener.I.OnSendApplication -= ReloadAfterFailure;
    }

    /// <summary>Shows an animation for a player who has joined a team.</summary>
    public IEnumerator<Wait> AnimateJoin() => picnic.SeatRabbit();

    /// <summary>Clears the search and loads the first page of teams.</summary>
    public void Reset()
    {
        searchField.Text = "";
        showsSearchResult = false;
        GuildManager.I.Caching.Clear();
        StartLoading(LoadPage(after: null));
    }

    /// <summary>Looks for teams again while there are none: a friend may have created one.</summary>
    public void ReloadIfEmpty()
    {
        if (HasTeams || showsSearchResult || loadRoutine is { IsRunning: true }) return;
        GuildManager.I.Caching.Clear();
        loadRoutine = Run(LoadPage(after: null));
    }

    /// <summary>Loads the teams again if one of them could not be opened or joined, because it may be gone or full.</summary>
    void ReloadAfterFailure<T>(Answer<T> answer)
    {
        if (answer.Succeeded || !IsActive || FirebaseManager.IsOffline) return;
        GuildManager.I.Caching.Clear();
        if (showsSearchResult) Search();
        else StartLoading(LoadPage(after: null));
    }

    void LoadMore()
    {
        if (!showsSearchResult && list.Items.Count % PageSize == 0) StartLoading(LoadPage(list.Items[^1].Document));
    }

    void Search()
    {
        var text = searchField.Text = searchField.Text.Trim();
        if (text.Length == 0) Reset();
        else if (text.Length < MinSearchLength) Toast.Show($"Type at least {MinSearchLength} letters", 800);
        else
        {
            showsSearchResult = true;
            StartLoading(Find(text));
        }
    }

    void StartLoading(IEnumerator<Wait> steps)
    {
        loadRoutine?.Cancel();
        list.IsLoadingMore = true;
        loadRoutine = Run(steps);
    }

    IEnumerator<Wait> LoadPage(Document? after)
    {
        var query = new Query(Collection.UserGuild).Where("sharedData.memberCount", Comparison.Less, TeamRules.MaxMember)
            .OrderBy("sharedData.memberCount", isDescending: true) with
        { Limit = PageSize, After = after };
        var page = new Request<IReadOnlyList<GuildInfo>>(onAnswer => GuildManager.I.LoadGuildList(query, onAnswer));
        yield return page;
        // Do not count the repeated looks at an empty list.
        if (page.Succeeded && list.IsLoadingMore) ITracking.I?.TrackEvent("teamchat_guild_view");
        // Without an answer, the last known teams are better than none.
        Show(page.Succeeded, [.. after is null && page.Succeeded ? [] : list.Items, .. page.Value ?? []], "There is no team to join yet");
    }

    IEnumerator<Wait> Find(string text)
    {
        ITracking.I?.TrackEvent("teamchat_search_guild");
        var found =
            new Request<IReadOnlyList<GuildInfo>>(onAnswer =>
                GuildManager.I.Search("searchName", TextNormalizer.Normalize(text), PageSize, onAnswer));
        yield return found;
        Show(found.Succeeded, [.. Sort(found.Value ?? [])], "No team by that name");
        if (list.Items is [var first, ..]
            && !TextNormalizer.Normalize(first.Name).StartsWith(TextNormalizer.Normalize(text), StringComparison.Ordinal))
            Toast.Show("No team by that name, but try these", 800);
    }

    /// <summary>Sorts search results by name. No name precedes the searched text, so the best match comes first. Among equal names, teams with real
    /// players come first.</summary>
    internal static IEnumerable<GuildInfo> Sort(IEnumerable<GuildInfo> teams) =>
        teams.OrderBy(team => TextNormalizer.Normalize(team.Name), StringComparer.Ordinal)
            .ThenBy(team => team.Members.All(member => Ids.IsNeighbour(member.Uid)));

    void Show(bool hasSucceeded, IReadOnlyList<GuildInfo> teams, string emptyText)
    {
        emptyLabel.Text = hasSucceeded ? emptyText : "That did not work";
        list.Items = teams;
        // A server can run without neighbours. A search without a result does not tell.
        if (teams.Count > 0 || !showsSearchResult)
            neighbourLabel.Active = teams.SelectMany(team => team.Members).Any(member => Ids.IsNeighbour(member.Uid));
    }
}
