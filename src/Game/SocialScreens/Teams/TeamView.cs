using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows the player's team: its badge, the chat and the members.</summary>
sealed class TeamView : Box
{
    /// <summary>Y positions of the paper and of the page on it, and space below the page.</summary>
    const float PaperTop = 398, PageTop = 536, BottomMargin = 194;

    readonly TeamBadge badge = new(isLarge: true);
    readonly Label name;
    readonly TeamStatistic memberStatistic = new("kit/people") { Anchor = Anchor.TopLeft, Position = new(326, 208) },
        placeStatistic = new("kit/trophy") { Anchor = Anchor.TopLeft, Position = new(556, 208) };
    readonly Onlookers onlookers = new() { Position = new(240, PaperTop - 70) };
    readonly SegmentedControl pageSwitcher = new("Chat", "Members") { Y = 473, Size = new(700, 90) };
    readonly ChatView chat = new();
    readonly MemberList memberList = new(() => OwnTeam.I.IsHead) { Anchor = Anchor.Fill };
    readonly Box chatPage, memberPage;
    bool isOpen;

    public TeamView() : base("team")
    {
        Anchor = Anchor.Fill;
        Children =
        [
            new Box { Position = new(-371, 193), Size = new(274, 283), Children = [badge] },
            name = new("", Look.Title(Look.Leaf, 82))
            {
                Position = new(88, 108), Size = new(596, 110), Align = TextAlign.Left, ShrinksToFit = true, IsPlainText = true,
            },
            memberStatistic, placeStatistic,
            new RoundButton("icons/info") { Position = new(464, 92), Size = new(96, 105), OnClick = ShowCard },
            onlookers,
            new Image("chat/sheet") { Y = PaperTop, Pivot = new(0.5f, 0), Size = new(1028, 1920 - PaperTop) },
            pageSwitcher,
            chatPage = CreatePage(chat),
            memberPage = CreatePage(new Skin(SeasonArt.FindPicture("chat/ground")), memberList),
        ];
        // The onlookers are in front of the paper, because their paws hold its edge.
        onlookers.BringToFront();
        pageSwitcher.SelectionChanged += _ => ShowPage();
    }

    /// <summary>Tells the view whether it is visible. Does not show or hide it.</summary>
    public bool IsOpen
    {
        set
        {
            isOpen = value;
            ShowPage();
        }
    }

    public void ShowChat() => pageSwitcher.Select(0);

    protected override void OnCreate()
    {
        OwnTeam.I.Changed += Refresh;
        TeamChat.I.Changed += UpdateOnlookers;
        Refresh();
    }

    protected override void OnDestroy()
    {
        OwnTeam.I.Changed -= Refresh;
        TeamChat.I.Changed -= UpdateOnlookers;
    }

    void ShowPage()
    {
        (chatPage.Active, memberPage.Active) = (pageSwitcher.SelectedIndex == 0, pageSwitcher.SelectedIndex == 1);
        chat.IsOpen = isOpen && pageSwitcher.SelectedIndex == 0;
        UpdateOnlookers();
    }

    void Refresh()
    {
        if (OwnTeam.I.Info is not { } team) return;
        badge.Id = team.BadgeId;
        name.Text = ProfanityFilter.ReplaceAll(team.Name);
        memberStatistic.Text = $"{team.Members.Count}/{TeamRules.MaxMember}";
        placeStatistic.Active = OwnTeam.I.Place > 0;
        placeStatistic.Text = TeamStatistic.FormatOrdinal(OwnTeam.I.Place);
        memberList.Members = OwnTeam.I.Members;
    }

    void UpdateOnlookers()
    {
        if (isOpen) onlookers.Show(TeamChat.I.Writers);
    }

    /// <summary>Creates a page that fills the space between the page switcher and the tabs of the home screen.</summary>
    static Box CreatePage(params Visual[] children) =>
        new() { Anchor = Anchor.Fill, Y = (PageTop - BottomMargin) / 2, Size = new(-72, -PageTop - BottomMargin), Children = children };

    static void ShowCard()
    {
        if (OwnTeam.I.Info is { } team) SocialPopUpManager.ShowPopUp(new TeamCard(team));
    }
}
