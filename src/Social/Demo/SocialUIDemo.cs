using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Social;

/// <summary>Test screen for accounts, leaderboards, teams, chat and mail, including functions that no other screen offers. To test what players do
/// together, start a second game with --player NAME.</summary>
public sealed class SocialUIDemo : PopUp
{
    static readonly Func<Box>[] pageFactories =
    [
        () => new SocialProfileDemo(), () => new SocialLeaderboardDemo(), () => new SocialGuildDemo(), () => new SocialChatDemo(),
        () => new SocialMailDemo(),
    ];

    readonly Box pageArea;

    public SocialUIDemo(int pageIndex = 0)
    {
        var tabs = new SegmentedControl("Account", "Ranks", "Team", "Chat", "Mail") { Y = 268, Size = new(880, 88) };
        Children =
        [
            Panel = new Panel("Cloud", Look.Sky)
            {
                Y = 960, Size = new(1040, 1780), OnClose = Close,
                Children = [tabs, pageArea = new() { Y = 1010, Size = new(880, 1360) }],
            },
        ];
        tabs.SelectionChanged += ChangeTab;
        if (pageIndex == 0) ChangeTab(pageIndex);
        else tabs.Select(pageIndex, isAnimated: false);
    }

    void ChangeTab(int pageIndex)
    {
        pageArea.DestroyChildren();
        pageArea.Add(pageFactories[pageIndex]());
    }
}
