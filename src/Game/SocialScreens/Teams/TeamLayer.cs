using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Where the player meets their team, or finds one.</summary>
public sealed class TeamLayer : SocialLayer
{
    const float LookEvery = 0.5f, AskEvery = 5;

    /// <summary>Above a sheet of paper one sees the trees, and beside it the ground down to the tabs.</summary>
    const float AboveSheet = -480, ZoomAboveSheet = 1.35f;

    readonly Image place;
    readonly SituationPane pane = new() { Y = 900, Zoom = 0.95f, Active = false };
    readonly TeamSearch search = new() { Active = false };
    readonly TeamRoom room = new() { Active = false };
    (Situation? Reason, string Guild)? shown;
    bool isOpen, isSitting;

    public TeamLayer() : base("Team")
    {
        Children =
        [
            new Fill { Anchor = Anchor.Fill, Tint = (SpecialThemeManager.I.Home ?? Scenery.Garden).Tone.Ground },
            place = new(SeasonArt.Of("scenes/orchard")) { Anchor = Anchor.Fill, Size = new(90, 160), IsOpaque = true },
            new Fill { Anchor = Anchor.Fill, Tint = "#FFFBE84D" },
            search, room, pane,
        ];
        pane.Answered += () => SocialPopUpManager.ShowPopUp(new StateProfile());
    }

    public override void Open()
    {
        isOpen = true;
        shown = null;
        room.ShowChat();
        SocialGuildManager.I.LoadGuildInfo();
        Renew();
    }

    public override void Fill()
    {
        if (!isOpen) Stand(SocialAccountData.SituationFrom(TeamRules.LevelToShowGuild), SocialAccountData.GuildId);
    }

    public override void Close() => isOpen = room.IsOpen = false;

    /// <summary>The player may have found a team or lost it, and the way to the cloud may be open again.</summary>
    protected override void OnCreate()
    {
        Scope.Every(LookEvery, Renew);
        Scope.Every(AskEvery, () =>
        {
            if (isOpen && SocialAccountData.HasGuild && SocialGuildManager.I.Team is null) SocialGuildManager.I.LoadGuildInfo();
        });
        SocialGuildManager.I.Changed += Renew;
    }

    protected override void OnDestroy() => SocialGuildManager.I.Changed -= Renew;

    /// <summary>Whoever has found a team sits down with the others before the chat opens.</summary>
    IEnumerator<Wait> Sit()
    {
        isSitting = true;
        try
        {
            yield return Wait.Until(() => !RestorePanel.I.Visible);
            yield return Wait.For(search.Sit());
            search.Active = false;
        }
        finally
        {
            isSitting = false;
        }
        Renew();
    }

    void Renew()
    {
        var now = (SocialAccountData.SituationFrom(TeamRules.LevelToShowGuild), SocialAccountData.GuildId);
        // A team is shown as soon as it has been seen.
        if (now is (null, { Length: > 0 } guild) && SocialGuildManager.I.Team?.Id != guild) now.Item1 = Situation.Waiting;
        if (!isOpen || isSitting || now == shown) return;
        // While the line is cut, what was seen before is better than nothing.
        if (now.Item1 == Situation.Offline && (room.Active || (search.Active && search.HasTeams))) return;
        if (search.Active && now is (null, { Length: > 0 }))
        {
            Run(Sit());
            return;
        }
        shown = now;
        var (reason, id) = now;
        Stand(reason, id);
        room.IsOpen = room.Active;
        if (reason is { } why)
            pane.Show(why, why == Situation.Locked ? $"Friends help each other here. It opens at level {TeamRules.LevelToShowGuild}." : "");
        if (search.Active) search.Load();
    }

    void Stand(Situation? reason, string guild)
    {
        pane.Active = reason is not null;
        search.Active = reason is null && guild.Length == 0;
        room.Active = reason is null && guild.Length > 0;
        (place.Y, place.Zoom) = pane.Active ? (0, 1) : (AboveSheet, ZoomAboveSheet);
    }
}
