using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows the player's team, or a search for one.</summary>
public sealed class TeamLayer : SocialLayer
{
    const float CheckInterval = 0.5f, RetryInterval = 5;

    /// <summary>Position and zoom of the scenery if a sheet of paper covers its lower part.</summary>
    const float SceneryY = -960, SceneryZoom = 1.35f;

    readonly Image scenery;
    readonly PlaceholderPanel placeholder = new() { Y = 900, Zoom = 0.95f, Active = false };
    readonly TeamSearch search = new() { Active = false };
    readonly TeamView teamView = new() { Active = false };
    (PlaceholderReason? Reason, string Guild)? shownState;
    bool isOpen, isAnimating;

    public TeamLayer() : base("Team")
    {
        Children =
        [
            new Fill { Anchor = Anchor.Fill, Tint = (SpecialThemeManager.I.Home ?? Scenery.Garden).DefaultPopUpTone.Ground },
            // The scenery is wider than the page. It must not cover the neighbouring page while the pages slide.
            new Box("view")
            {
                Anchor = Anchor.Fill, ClipsChildren = true,
                Children =
                [
                    scenery = new(SeasonArt.FindPicture("scenes/orchard"))
                    {
                        Anchor = Anchor.Top, Pivot = new(0.5f, 0), Size = new(1170, 2080), IsOpaque = true,
                    },
                ],
            },
            new Fill { Anchor = Anchor.Top, Pivot = new(0.5f, 0), Size = Canvas.DesignSize, Tint = "#FFFBE84D" },
            search, teamView, placeholder,
        ];
        placeholder.ButtonClicked += () => SocialPopUpManager.ShowPopUp(new StateProfile());
    }

    public override void Open()
    {
        isOpen = true;
        shownState = null;
        teamView.ShowChat();
        OwnTeam.I.Reload();
        Refresh();
        // Without a connection, the view may have stayed as it was.
        teamView.IsOpen = teamView.Active;
    }

    public override void Prefill()
    {
        var reason = TeamRules.FindObstacle();
        if (!isOpen && !KeepsContent(reason)) ShowContent(reason, SocialAccountData.GuildId);
    }

    public override void Close() => isOpen = teamView.IsOpen = false;

    /// <summary>Checks regularly what to show, because the team or the connection may have changed.</summary>
    protected override void OnCreate()
    {
        Scope.Every(CheckInterval, Refresh);
        Scope.Every(RetryInterval, () =>
        {
            if (isOpen && !OwnTeam.I.IsUpToDate) OwnTeam.I.Reload();
            if (isOpen && search.Active && !isAnimating) search.ReloadIfEmpty();
        });
        OwnTeam.I.Changed += Refresh;
    }

    protected override void OnDestroy() => OwnTeam.I.Changed -= Refresh;

    /// <summary>Shows an animation for a player who has just joined a team, then shows the team.</summary>
    IEnumerator<Wait> AnimateJoin()
    {
        isAnimating = true;
        try
        {
            yield return Wait.Until(() => !RestorePanel.I.Visible);
            yield return Wait.For(search.AnimateJoin());
            search.Active = false;
        }
        finally
        {
            isAnimating = false;
        }
        Refresh();
    }

    void Refresh()
    {
        var currentState = (TeamRules.FindObstacle(), SocialAccountData.GuildId);
        // Until the team has been loaded, show that it is loading.
        if (currentState is (null, { Length: > 0 } guildId) && OwnTeam.I.Info?.Id != guildId) currentState.Item1 = PlaceholderReason.Loading;
        if (!isOpen || isAnimating || currentState == shownState) return;
        if (KeepsContent(currentState.Item1)) return;
        // The animation for a player who has just joined a team begins in the search, once the team has been loaded.
        if (search.Active && OwnTeam.I.IsChanging && currentState.Item1 == PlaceholderReason.Loading) return;
        if (search.Active && currentState is (null, { Length: > 0 }))
        {
            Run(AnimateJoin());
            return;
        }
        shownState = currentState;
        var (reason, shownGuildId) = currentState;
        ShowContent(reason, shownGuildId);
        teamView.IsOpen = teamView.Active;
        if (search.Active) search.Reset();
    }

    /// <summary>Whether to leave the page as it is: without a connection, the last known teams and messages are better than none.</summary>
    bool KeepsContent(PlaceholderReason? reason) =>
        reason == PlaceholderReason.Offline && ((teamView.Active && OwnTeam.I.Info is not null) || (search.Active && search.HasTeams));

    void ShowContent(PlaceholderReason? reason, string guildId)
    {
        placeholder.Active = reason is not null;
        search.Active = reason is null && guildId.Length == 0;
        teamView.Active = reason is null && guildId.Length > 0;
        (scenery.Y, scenery.Zoom) = placeholder.Active ? (0, 1) : (SceneryY, SceneryZoom);
        if (reason is { } known)
            placeholder.Show(known, known == PlaceholderReason.Locked && SocialAccountData.IsWaitingForLevel(TeamRules.LevelToShowGuild)
                ? $"Friends help each other here. Opens at level {TeamRules.LevelToShowGuild}." : "");
    }
}
