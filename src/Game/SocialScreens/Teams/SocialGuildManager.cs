using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Joins, leaves, creates and edits teams, and removes members.</summary>
public sealed class SocialGuildManager : ITeamCardOpener
{
    /// <summary>Message for players who have paid for a team, while it is unknown whether the cloud has founded it.</summary>
    const string FoundingPendingText = "The server does not answer. As soon as it does, you get your team, or your coins back.";

    /// <summary>Message while it is unknown whether the cloud has made another change.</summary>
    const string ChangePendingText = "The server does not answer. You will see later whether it worked.";

    const string TeamFullText = "Unavailable slot, please join another team";

    readonly OwnTeam ownTeam = OwnTeam.I;

    static string TeamNotFoundText => FirebaseManager.IsOffline ? SocialPopUpNotice.OfflineText : "This team cannot be found";

    public static SocialGuildManager I => Game.Current.Get(() => new SocialGuildManager());

    /// <summary>Loads the team to find out whether the coins for the last change have been spent.</summary>
    public IEnumerator<Wait> SettleFee()
    {
        ownTeam.Reload();
        yield return Wait.Until(() => !TeamFee.IsPending || !ownTeam.IsLoading);
    }

    /// <summary>Returns a message if the player's level is too low or the team is full; otherwise null.</summary>
    public static string? FindObstacle(GuildInfo team) =>
        SocialAccountData.UserLevel < TeamRules.LevelToShowGuild ? $"Reach Level {TeamRules.LevelToShowGuild} to Join Team!"
        : SocialAccountData.UserLevel < team.RequiredLevel ? "Your level is not enough to join this team"
        : team.Members.Count >= TeamRules.MaxMember ? TeamFullText
        : null;

    /// <summary>Shows a team's card.</summary>
    public void Open(string guildId)
    {
        SocialPopUpManager.ShowLoading();
        GuildManager.I.GetInfo(guildId, answer =>
        {
            if (answer.Succeeded) SocialPopUpManager.ShowPopUp(new TeamCard(answer.Value));
            else ShowError(TeamNotFoundText);
        });
    }

    /// <summary>Joins a team. Players in another team are first asked whether to leave it.</summary>
    public void ApplyToGuild(GuildInfo team)
    {
        // The player may press the button again before the screen shows the new team.
        if (team.Id == SocialAccountData.GuildId) return;
        if (FindObstacle(team) is { } obstacle) SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(obstacle));
        else if (SocialAccountData.NeedToSetProfile) SocialPopUpManager.ShowPopUp(new StateProfile());
        else if (!SocialAccountData.HasGuild) StartChange(Join(team));
        else Confirm(lost => TeamConfirmation.Change(lost, team), Join(team));
    }

    /// <summary>Leaves the team if the player confirms it.</summary>
    public void ConfirmLeaving() => Confirm(TeamConfirmation.Leave, Leave());

    public void LeaveGuild() => StartChange(Leave());

    public void KickMember(string memberId) => StartChange(Remove(memberId));

    /// <param name="info">Fields of the new team, as listed at <see cref="GuildManager.Create"/>.</param>
    public void CreateGuild(Fields info) => StartChange(RunAfterPreviousFee(Create(info)));

    /// <param name="info">Contains "description", "badgeId" and "levelRequire".</param>
    public void UpdateGuildInfo(string guildId, Fields info) => StartChange(RunAfterPreviousFee(Edit(guildId, info)));

    /// <param name="createPopUp">Creates the popup that asks whether to leave the team.</param>
    void Confirm(Func<LostTeam, TeamConfirmation> createPopUp, IEnumerator<Wait> steps)
    {
        Game.Current.Scope.Run(Ask(), "Team");

        IEnumerator<Wait> Ask()
        {
            if (!ownTeam.IsUpToDate) SocialPopUpManager.ShowLoading();
            yield return Wait.For(ownTeam.WaitUntilLoaded());
            if (!ownTeam.IsUpToDate) ShowError(FirebaseManager.IsOffline ? SocialPopUpNotice.OfflineText : SocialPopUpNotice.ErrorText);
            else if (LostTeam.Current is { } lost) SocialPopUpManager.ShowPopUp(createPopUp(lost), onYes: () =>
            {
                // Ask again if the last other player has left meanwhile, for example.
                if (LostTeam.Current is { } current && (current.Team.Id, current.Warning) == (lost.Team.Id, lost.Warning)) StartChange(steps);
                else Confirm(createPopUp, steps);
            });
            else SocialPopUpManager.HideLoading();
        }
    }

    /// <summary>Starts a change, unless another one is running or the cloud cannot be reached.</summary>
    void StartChange(IEnumerator<Wait> steps)
    {
        if (ownTeam.IsChanging) return;
        if (FirebaseManager.IsOffline)
        {
            ShowError(SocialPopUpNotice.OfflineText);
            return;
        }
        SocialPopUpManager.ShowLoading();
        ownTeam.Change(steps);
    }

    /// <summary>Runs a paid change once it is known whether the coins for the previous one have been spent.</summary>
    IEnumerator<Wait> RunAfterPreviousFee(IEnumerator<Wait> change)
    {
        if (TeamFee.IsPending) yield return Wait.For(ownTeam.Load());
        if (TeamFee.IsPending) ShowError();
        else yield return Wait.For(change);
    }

    IEnumerator<Wait> Join(GuildInfo team)
    {
        ITracking.I?.TrackEvent("teamchat_guild_join");
        // Send the player's level to the ranking first: the cloud compares the level there with the one that the team requires.
        yield return Wait.For(Rankings.I.Players.Push());
        if (SocialAccountData.HasGuild)
        {
            // Check again before leaving the old team: the new one may be full by now.
            GuildManager.I.Caching.Clear();
            var teamRequest = new Request<GuildInfo>(onAnswer => GuildManager.I.GetInfo(team.Id, onAnswer));
            yield return teamRequest;
            var obstacle = teamRequest.Succeeded ? FindObstacle(teamRequest.Value!) : TeamNotFoundText;
            var hasLeft = false;
            if (obstacle is null) yield return Wait.For(LeaveTeam(succeeded => hasLeft = succeeded));
            if (!hasLeft)
            {
                ShowError(obstacle);
                yield break;
            }
        }
        var application = new Request<Fields>(onAnswer => GuildManager.I.SendApplication(team.Id, onAnswer));
        yield return application;
        yield return Wait.For(CompleteJoin(team.Id, application.Error));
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
        yield return new Request<Fields>(onAnswer => GuildManager.I.Create(TeamFee.AddMarker(info, marker), onAnswer));
        yield return Wait.For(CompleteJoin(marker: marker));
    }

    /// <summary>Completes joining or creating a team. Checks in the player's document whether they are in a team now, because the response may have
    /// been lost.</summary>
    /// <param name="teamId">Id of the team that the player wants to join; empty for a new team.</param>
    /// <param name="error">Why the cloud did not let the player join; null if it did.</param>
    /// <param name="marker">Identifies the team that the player has created; empty for an existing team.</param>
    IEnumerator<Wait> CompleteJoin(string teamId = "", string? error = null, string marker = "")
    {
        var isCreating = marker.Length > 0;
        var user = new Request<Document>(UserManager.I.LoadUser);
        yield return user;
        if (!user.Succeeded || !SocialAccountData.HasGuild)
        {
            // If the document cannot be loaded, the payment stays pending.
            if (user.Succeeded)
            {
                TeamFee.Settle(null);
                ownTeam.Clear();
            }
            // Close the team's card, too: it shows the team as it was.
            if (TeamFee.IsPending || error is CloudClient.TeamGone or CloudClient.TeamFull) SocialPopUpManager.HideAllPopUp();
            ShowError(TeamFee.IsPending ? FoundingPendingText
                : error switch { CloudClient.TeamGone => "This team is gone", CloudClient.TeamFull => TeamFullText, _ => null });
            yield break;
        }
        // The ranking has no level yet if the player has never been in it.
        yield return Wait.For(Rankings.I.Players.Push(isForced: true));
        yield return Wait.For(ownTeam.Load());
        // The cloud refuses players who have got another team on another device.
        var hasOtherTeam = isCreating ? ownTeam.Info is not null && !TeamFee.HasMarker(ownTeam.Info, marker)
            : SocialAccountData.HasGuild && SocialAccountData.GuildId != teamId;
        if (!isCreating && !hasOtherTeam) TeamChat.I.Announce(" joined the team");
        SocialPopUpManager.HideAllPopUp();
        if (hasOtherTeam) ShowError("You already have a team");
        // Show a message only to the founder of a team.
        else SocialPopUpManager.HideLoading(isCreating ? "Success!" : "");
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
        var request = new Request<Fields>(onAnswer => GuildManager.I.Leave(onAnswer));
        yield return request;
        var hasLeft = request.Succeeded;
        if (!hasLeft)
        {
            // The player may have left although the response was lost.
            var user = new Request<Document>(UserManager.I.LoadUser);
            yield return user;
            hasLeft = user.Succeeded && !SocialAccountData.HasGuild;
        }
        callback(hasLeft);
        if (!hasLeft) yield break;
        TeamChat.I.Announce(" left the team");
        ownTeam.Clear();
        TeamRemovalNotice.Forget();
    }

    IEnumerator<Wait> Remove(string memberId)
    {
        ITracking.I?.TrackEvent("teamchat_guild_kick");
        var request = new Request<Fields>(onAnswer => GuildManager.I.KickMember(memberId, addToBlackList: false, onAnswer));
        yield return request;
        // The member may have been removed although the response was lost.
        GuildManager.I.Caching.Clear();
        yield return Wait.For(ownTeam.Load());
        if (request.Succeeded || ownTeam.Members.All(member => member.Person.Id != memberId)) SocialPopUpManager.HideLoading();
        else ShowError();
    }

    IEnumerator<Wait> Edit(string guildId, Fields info)
    {
        ITracking.I?.TrackEvent("teamchat_edit_guild");
        var previous = ownTeam.Info;
        if (previous?.Id != guildId)
        {
            ShowTeamLost();
            yield break;
        }
        if (!TeamFee.TryTake(TeamRules.PriceEditGuild, previous))
        {
            ShowError("You need more coins");
            yield break;
        }
        yield return new Request<Fields>(onAnswer => GuildManager.I.UpdateInfo(info.Merge(new() { ["id"] = guildId }), onAnswer));
        yield return Wait.For(ownTeam.Load());
        if (SocialAccountData.GuildId != guildId) ShowTeamLost();
        else Finish(TeamFee.GetEditableValues(ownTeam.Info) != TeamFee.GetEditableValues(previous), "Success!");
    }

    /// <summary>After a success, closes the popups of the social features; otherwise shows an error.</summary>
    static void Finish(bool succeeded, string outcome = "")
    {
        if (succeeded)
        {
            SocialPopUpManager.HideAllPopUp();
            SocialPopUpManager.HideLoading(outcome);
        }
        else ShowError();
    }

    /// <summary>Tells that the team to edit is not the player's any more, for example because they have joined another one on another
    /// device.</summary>
    static void ShowTeamLost()
    {
        SocialPopUpManager.HideAllPopUp();
        ShowError("You are not in this team any more");
    }

    /// <param name="message">By default, tells that the change has failed, or that the cloud does not answer whether it has.</param>
    static void ShowError(string? message = null)
    {
        var isResultUnknown = FirebaseManager.IsOffline || UserManager.I.NeedsLoading || TeamFee.IsPending;
        SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(message ?? (isResultUnknown ? ChangePendingText : SocialPopUpNotice.ErrorText)));
    }
}
