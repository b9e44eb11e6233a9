using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Manages the player's team and all changes to teams. Each change blocks the game until its result is known.</summary>
public sealed class SocialGuildManager : ITeamCard
{
    Routine? loading, changing;
    IDisposable? subscription;

    public static SocialGuildManager I => Game.Current.Get(() => new SocialGuildManager());

    /// <summary>The team as last loaded; null if there is none, or it has not been loaded yet.</summary>
    public GuildInfo? Team { get; private set; }

    /// <summary>The team's members, the highest level first.</summary>
    public IReadOnlyList<TeamMember> Members => Team is null ? [] : ProfileCache.I.GetMembers(Team);

    /// <summary>The team's place in the ranking, counted from 1; 0 if it has none.</summary>
    public int Place { get; private set; }

    /// <summary>Whether the player is the head of the team.</summary>
    public bool IsHead => Team is not null && Team.Members.Any(member => member.IsAdmin && member.Uid == SocialAccountData.UserID);

    /// <summary>Raised when the team has been loaded again or is another one.</summary>
    public event Action? Changed;

    /// <summary>Loads the player's team again. Tells players who have been removed from it.</summary>
    /// <param name="ignoresCache">Ignores the cache, because something has changed.</param>
    public void LoadGuildInfo(bool ignoresCache = false)
    {
        if (changing is { IsRunning: true } || SocialAccountData.UserID.Length == 0) return;
        if (ignoresCache) GuildManager.I.Caching.Clear();
        loading?.Cancel();
        loading = Game.Current.Scope.Run(Load(), "Team");
    }

    /// <summary>Waits until it is known whether the coins for a change to a team have been spent, or the cloud cannot tell.</summary>
    public IEnumerator<Wait> SettleFee()
    {
        LoadGuildInfo();
        yield return Wait.Until(() => !TeamFee.IsPending || loading is not { IsRunning: true });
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
        else SocialPopUpManager.ShowPopUp(TeamConfirmation.Change(Team, team), yes: () => StartChange(Join(team)));
    }

    public void LeaveGuild() => StartChange(Leave());

    public void KickMember(string memberId) => StartChange(Remove(memberId));

    /// <param name="info">Contains "name", "description", "badgeId" and "levelRequire".</param>
    public void CreateGuild(Fields info) => StartChange(RunAfterFee(Create(info)));

    /// <param name="info">Contains "description", "badgeId" and "levelRequire".</param>
    public void UpdateGuildInfo(Fields info) => StartChange(RunAfterFee(Edit(info)));

    /// <summary>Counts the gifts that the player has sent to members of the team.</summary>
    public void AddHelp()
    {
        if (Team?.Members.FirstOrDefault(member => member.Uid == SocialAccountData.UserID) is not { } own) return;
        var helpful = own with { Help = own.Help + 1 };
        Team = Team with { Members = [.. Team.Members.Select(member => member == own ? helpful : member)] };
        GuildManager.I.UpdateMemberInfo(new() { ["help"] = (long)helpful.Help });
    }

    /// <summary>Runs one change at a time. It continues if the screen that started it is closed.</summary>
    void StartChange(IEnumerator<Wait> steps)
    {
        if (changing is { IsRunning: true }) return;
        loading?.Cancel();
        SocialPopUpManager.ShowLoading();
        changing = Game.Current.Scope.Run(steps, "Team");
    }

    /// <summary>Runs a paid change once it is known whether the coins for the previous one have been spent.</summary>
    IEnumerator<Wait> RunAfterFee(IEnumerator<Wait> change)
    {
        if (TeamFee.IsPending) yield return Wait.For(Load());
        if (TeamFee.IsPending) ShowError();
        else yield return Wait.For(change);
    }

    IEnumerator<Wait> Load()
    {
        if (TeamFee.IsPending)
        {
            // The result of the last change is unknown, so cached data does not count.
            GuildManager.I.Caching.Clear();
            var user = new Reply<Document>(UserManager.I.LoadUser);
            yield return user;
            if (!user.Succeeded) yield break;
        }
        var team = new Reply<GuildInfo>(GuildManager.I.LoadInfo);
        yield return team;
        if (!team.Succeeded)
        {
            if (SocialAccountData.HasGuild) yield break;
            TeamFee.Settle(null);
            ClearTeam();
            if (UserManager.I.CurrentUser is not null) TeamRemovalNotice.ShowIfRemoved();
            yield break;
        }
        TeamFee.Settle(team.Value);
        yield return Wait.For(ProfileCache.I.LoadMembers(team.Value!.Id));
        var isOther = Team?.Id != team.Value.Id;
        SetTeam(team.Value);
        var own = Team!.Members.First(member => member.Uid == SocialAccountData.UserID);
        if (own.Level != SocialAccountData.UserLevel || own.Name != SocialAccountData.UserName) yield return UpdateOwnInfo();
        yield return Wait.For(Rankings.I.Teams.Push(isForced: isOther));
        var place = new Reply<int>(answer => LeaderboardManager.I.GetRank(Cloud.Leaderboards.Teams, Team.Id, callback: answer));
        yield return place;
        if (!place.Succeeded || Place == place.Value + 1) yield break;
        Place = place.Value + 1;
        Changed?.Invoke();
    }

    void SetTeam(GuildInfo team)
    {
        if (Team?.Id != team.Id) Subscribe(team.Id);
        Team = team;
        TeamRemovalNotice.Remember(team.Name);
        TeamChat.I.Listen();
        Changed?.Invoke();
    }

    void ClearTeam()
    {
        subscription?.Dispose();
        (subscription, Team, Place) = (null, null, 0);
        TeamChat.I.Listen();
        Changed?.Invoke();
    }

    /// <summary>Subscribes to changes of the team's members.</summary>
    void Subscribe(string guildId)
    {
        subscription?.Dispose();
        subscription = FirestoreManager.I.ListenData(new Query(Collection.UserGuild).Where("id", guildId), OnTeamChanged);
    }

    void OnTeamChanged(IReadOnlyList<Document> found)
    {
        // A change made on this device loads the team when it is complete.
        if (Team is not { } previous || changing is { IsRunning: true }) return;
        var members = previous.Members.Select(member => member.Uid);
        if (found is [var document] && GuildInfo.Read(document) is var team && team.Members.Select(member => member.Uid).SequenceEqual(members))
            SetTeam(team);
        // New members have to be loaded, and the player may have been removed.
        else LoadGuildInfo(ignoresCache: true);
    }

    /// <summary>Updates the player's level and name in the team.</summary>
    static Reply<Fields> UpdateOwnInfo() => new(answer => GuildManager.I.UpdateMemberInfo(
        new() { ["level"] = (long)SocialAccountData.UserLevel, ["name"] = SocialAccountData.UserName }, answer));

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
            ClearTeam();
            ShowError();
            yield break;
        }
        yield return UpdateOwnInfo();
        yield return Wait.For(Load());
        if (!isFounder) TeamChat.I.Announce(" joined the team");
        SocialPopUpManager.HideAllPopUp();
        if (isFounder && Team is not null && !TeamFee.HasMarker(Team, marker)) ShowError("You have a team already");
        // Players who join a team see an animation instead.
        else SocialPopUpManager.HideLoading(isFounder ? "Success!" : "");
        Sounds.I.Play("Decide");
        if (StateManager.I.CurrentStateName == "Home") StateHome.I.Pages.Choose(TabType.Guild);
    }

    IEnumerator<Wait> Leave()
    {
        var hasLeft = false;
        yield return Wait.For(LeaveTeam(succeeded => hasLeft = succeeded));
        if (!hasLeft)
        {
            ShowError();
            yield break;
        }
        SocialPopUpManager.HideAllPopUp();
        SocialPopUpManager.HideLoading();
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
        ClearTeam();
        TeamRemovalNotice.Forget();
    }

    IEnumerator<Wait> Remove(string memberId)
    {
        ITracking.I?.TrackEvent("teamchat_guild_kick");
        var removed = new Reply<Fields>(answer => GuildManager.I.KickMember(memberId, addToBlackList: false, answer));
        yield return removed;
        yield return Wait.For(Load());
        if (removed.Succeeded) SocialPopUpManager.HideLoading();
        else ShowError();
    }

    IEnumerator<Wait> Edit(Fields info)
    {
        ITracking.I?.TrackEvent("teamchat_edit_guild");
        var previous = Team;
        if (!TeamFee.TryTake(TeamRules.PriceEditGuild, previous))
        {
            ShowError("You need more coins");
            yield break;
        }
        yield return new Reply<Fields>(answer => GuildManager.I.UpdateInfo(info, answer));
        yield return Wait.For(Load());
        if (TeamFee.GetEditableValues(Team) == TeamFee.GetEditableValues(previous))
        {
            ShowError();
            yield break;
        }
        SocialPopUpManager.HideAllPopUp();
        SocialPopUpManager.HideLoading("Success!");
    }

    static void ShowError(string? message = null) => SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(message ?? SocialPopUpNotice.Failed));
}
