using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Joins, leaves, creates and edits teams. Each change blocks the game until its result is known.</summary>
public sealed class SocialGuildManager : ITeamCard
{
    readonly OwnTeam own = OwnTeam.I;

    public static SocialGuildManager I => Game.Current.Get(() => new SocialGuildManager());

    /// <summary>Waits until it is known whether the coins for a change to a team have been spent, or the cloud cannot tell.</summary>
    public IEnumerator<Wait> SettleFee()
    {
        own.Reload();
        yield return Wait.Until(() => !TeamFee.IsPending || !own.IsLoading);
    }

    /// <summary>Returns why the player cannot join a team, or null if they can.</summary>
    public static string? FindObstacle(GuildInfo team) =>
        SocialAccountData.UserLevel < TeamRules.LevelToShowGuild ? $"Reach Level {TeamRules.LevelToShowGuild} to Join Team!"
        : SocialAccountData.UserLevel < team.LevelRequire ? "Your level is not enough to join this team"
        : team.Members.Count >= TeamRules.MaxMember ? "Unavailable slot, please join another team"
        : null;

    /// <summary>Shows a team's card.</summary>
    public void Open(string guildId)
    {
        SocialPopUpManager.ShowLoading();
        GuildManager.I.GetInfo(guildId, answer =>
        {
            if (answer.Succeeded) SocialPopUpManager.ShowPopUp(new TeamCard(answer.Value));
            else ShowError();
        });
    }

    /// <summary>Joins a team. Players in another team are first asked whether to leave it.</summary>
    public void ApplyToGuild(GuildInfo team)
    {
        if (FindObstacle(team) is { } obstacle) SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(obstacle));
        else if (SocialAccountData.NeedToSetProfile) SocialPopUpManager.ShowPopUp(new StateProfile());
        else if (!SocialAccountData.HasGuild) StartChange(Join(team));
        else SocialPopUpManager.ShowPopUp(TeamConfirmation.Change(own.Info, team), yes: () => StartChange(Join(team)));
    }

    public void LeaveGuild() => StartChange(Leave());

    public void KickMember(string memberId) => StartChange(Remove(memberId));

    /// <param name="info">Contains "name", "description", "badgeId" and "levelRequire".</param>
    public void CreateGuild(Fields info) => StartChange(RunAfterFee(Create(info)));

    /// <param name="info">Contains "description", "badgeId" and "levelRequire".</param>
    public void UpdateGuildInfo(Fields info) => StartChange(RunAfterFee(Edit(info)));

    /// <summary>Runs one change at a time.</summary>
    void StartChange(IEnumerator<Wait> steps)
    {
        if (own.IsChanging) return;
        SocialPopUpManager.ShowLoading();
        own.Change(steps);
    }

    /// <summary>Runs a paid change once it is known whether the coins for the previous one have been spent.</summary>
    IEnumerator<Wait> RunAfterFee(IEnumerator<Wait> change)
    {
        if (TeamFee.IsPending) yield return Wait.For(own.Load());
        if (TeamFee.IsPending) ShowError();
        else yield return Wait.For(change);
    }

    IEnumerator<Wait> Join(GuildInfo team)
    {
        ITracking.I?.TrackEvent("teamchat_guild_join");
        // The cloud checks the player's level in the ranking.
        yield return Wait.For(Rankings.I.Players.Push());
        if (SocialAccountData.HasGuild)
        {
            // Checks the new team again before leaving the old one: it may be full by now.
            GuildManager.I.Caching.Clear();
            var current = new Reply<GuildInfo>(answer => GuildManager.I.GetInfo(team.Id, answer));
            yield return current;
            var obstacle = current.Succeeded ? FindObstacle(current.Value!) : SocialPopUpNotice.Failed;
            var hasLeft = false;
            if (obstacle is null) yield return Wait.For(LeaveTeam(succeeded => hasLeft = succeeded));
            if (!hasLeft)
            {
                ShowError(obstacle);
                yield break;
            }
        }
        yield return new Reply<Fields>(answer => GuildManager.I.SendApplication(team.Id, answer));
        yield return Wait.For(CompleteJoin());
    }

    IEnumerator<Wait> Create(Fields info)
    {
        ITracking.I?.TrackEvent("teamchat_create_guild");
        var marker = $"{Guid.NewGuid():N}";
        if (!TeamFee.TryTake(TeamRules.PriceCreateGuild, team: null, marker))
        {
            ShowError("You need more coins");
            yield break;
        }
        yield return new Reply<Fields>(answer => GuildManager.I.Create(TeamFee.AddMarker(info, marker), answer));
        yield return Wait.For(CompleteJoin(marker));
    }

    /// <summary>Checks in the player's own document whether they are in the team, because a response may have been lost.</summary>
    /// <param name="marker">Identifies the team that the player has created; empty for a team that they have joined.</param>
    IEnumerator<Wait> CompleteJoin(string marker = "")
    {
        var isFounder = marker.Length > 0;
        var user = new Reply<Document>(UserManager.I.LoadUser);
        yield return user;
        if (!SocialAccountData.HasGuild)
        {
            // If the document cannot be loaded, the coins stay pending until the next attempt.
            if (user.Succeeded) TeamFee.Settle(null);
            own.Clear();
            ShowError();
            yield break;
        }
        yield return OwnTeam.UpdatePlayer();
        yield return Wait.For(own.Load());
        if (!isFounder) TeamChat.I.Announce(" joined the team");
        SocialPopUpManager.HideAllPopUp();
        if (isFounder && own.Info is not null && !TeamFee.HasMarker(own.Info, marker)) ShowError("You already have a team");
        // Players who join a team see an animation instead.
        else SocialPopUpManager.HideLoading(isFounder ? "Success!" : "");
        Sounds.I.Play("Decide");
        if (StateManager.I.CurrentStateName == "Home") StateHome.I.Pages.Choose(TabType.Guild);
    }

    IEnumerator<Wait> Leave()
    {
        var hasLeft = false;
        yield return Wait.For(LeaveTeam(succeeded => hasLeft = succeeded));
        Finish(hasLeft);
    }

    /// <summary>Leaves the player's team and notifies the other members. The callback receives whether the player has left.</summary>
    IEnumerator<Wait> LeaveTeam(Action<bool> callback)
    {
        ITracking.I?.TrackEvent("teamchat_guild_leave");
        var left = new Reply<Fields>(answer => GuildManager.I.Leave(answer));
        yield return left;
        var hasLeft = left.Succeeded;
        if (!hasLeft)
        {
            // The response may have been lost.
            var user = new Reply<Document>(UserManager.I.LoadUser);
            yield return user;
            hasLeft = user.Succeeded && !SocialAccountData.HasGuild;
        }
        callback(hasLeft);
        if (!hasLeft) yield break;
        TeamChat.I.Announce(" left the team");
        own.Clear();
        TeamRemovalNotice.Forget();
    }

    IEnumerator<Wait> Remove(string memberId)
    {
        ITracking.I?.TrackEvent("teamchat_guild_kick");
        var removed = new Reply<Fields>(answer => GuildManager.I.KickMember(memberId, addToBlackList: false, answer));
        yield return removed;
        yield return Wait.For(own.Load());
        if (removed.Succeeded) SocialPopUpManager.HideLoading();
        else ShowError();
    }

    IEnumerator<Wait> Edit(Fields info)
    {
        ITracking.I?.TrackEvent("teamchat_edit_guild");
        var previous = own.Info;
        if (!TeamFee.TryTake(TeamRules.PriceEditGuild, previous))
        {
            ShowError("You need more coins");
            yield break;
        }
        yield return new Reply<Fields>(answer => GuildManager.I.UpdateInfo(info, answer));
        yield return Wait.For(own.Load());
        Finish(TeamFee.GetEditableValues(own.Info) != TeamFee.GetEditableValues(previous), "Success!");
    }

    /// <summary>Closes all popups after a success. After a failure they stay open.</summary>
    static void Finish(bool succeeded, string outcome = "")
    {
        if (succeeded)
        {
            SocialPopUpManager.HideAllPopUp();
            SocialPopUpManager.HideLoading(outcome);
        }
        else ShowError();
    }

    static void ShowError(string? message = null) => SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(message ?? SocialPopUpNotice.Failed));
}
