using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The player's own team, and all that one can do about teams. Each change covers the game until it is known how it ended.</summary>
public sealed class SocialGuildManager : ITeamCard
{
    Routine? loading, changing;
    IDisposable? watching;

    public static SocialGuildManager I => Game.Current.Get(() => new SocialGuildManager());

    /// <summary>As it was last seen; null without one, and until it has been seen.</summary>
    public GuildInfo? Team { get; private set; }

    /// <summary>Its members, the highest level first.</summary>
    public IReadOnlyList<TeamMember> Members => Team is null ? [] : People.I.MembersOf(Team);

    /// <summary>Among all teams, counted from 1; 0 while it has none.</summary>
    public int Place { get; private set; }

    /// <summary>Whether the player leads it.</summary>
    public bool IsHead => Team is not null && Team.Members.Any(member => member.IsAdmin && member.Uid == SocialAccountData.UserID);

    /// <summary>The team was seen anew, or is another one.</summary>
    public event Action? Changed;

    /// <summary>Looks at the own team again. Whoever was sent away meanwhile learns of it here.</summary>
    /// <param name="isAnew">Asks the cloud in any case: it is known that something has changed.</param>
    public void LoadGuildInfo(bool isAnew = false)
    {
        if (changing is { IsRunning: true } || SocialAccountData.UserID.Length == 0) return;
        if (isAnew) GuildManager.I.Caching.Clear();
        loading?.Cancel();
        loading = Game.Current.Scope.Run(Load(), "Team");
    }

    /// <summary>Until it is known whether the coins for a team are spent, as far as the cloud can tell.</summary>
    public IEnumerator<Wait> SettleFee()
    {
        LoadGuildInfo();
        yield return Wait.Until(() => !TeamFee.IsOpen || loading is not { IsRunning: true });
    }

    /// <summary>Why the player cannot join a team; null when they can.</summary>
    public static string? ObstacleTo(GuildInfo team) =>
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
            else Refuse();
        });
    }

    /// <summary>Joins a team; who is in another one is asked first whether to leave it.</summary>
    public void ApplyToGuild(GuildInfo team)
    {
        if (ObstacleTo(team) is { } obstacle) SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(obstacle));
        else if (SocialAccountData.NeedToSetProfile) SocialPopUpManager.ShowPopUp(new StateProfile());
        else if (!SocialAccountData.HasGuild) Change(Join(team));
        else SocialPopUpManager.ShowPopUp(TeamQuestion.Change(Team, team), yes: () => Change(Join(team)));
    }

    public void LeaveGuild() => Change(Leave());

    public void KickMember(string memberId) => Change(Remove(memberId));

    /// <param name="info">"name", "description", "badgeId" and "levelRequire".</param>
    public void CreateGuild(Fields info) => Change(AfterFee(Found(info)));

    /// <param name="info">"description", "badgeId" and "levelRequire".</param>
    public void UpdateGuildInfo(Fields info) => Change(AfterFee(Edit(info)));

    /// <summary>The player has helped somebody, which the team remembers.</summary>
    public void AddHelp()
    {
        if (Team?.Members.FirstOrDefault(member => member.Uid == SocialAccountData.UserID) is not { } own) return;
        var helpful = own with { Help = own.Help + 1 };
        Team = Team with { Members = [.. Team.Members.Select(member => member == own ? helpful : member)] };
        GuildManager.I.UpdateMemberInfo(new() { ["help"] = (long)helpful.Help });
    }

    /// <summary>One thing at a time. It is done whatever becomes of the screen that asked for it.</summary>
    void Change(IEnumerator<Wait> steps)
    {
        if (changing is { IsRunning: true }) return;
        loading?.Cancel();
        SocialPopUpManager.ShowLoading();
        changing = Game.Current.Scope.Run(steps, "Team");
    }

    /// <summary>Before anything else is paid for, it has to be known whether the coins for the last change are spent.</summary>
    IEnumerator<Wait> AfterFee(IEnumerator<Wait> change)
    {
        if (TeamFee.IsOpen) yield return Wait.For(Load());
        if (TeamFee.IsOpen) Refuse();
        else yield return Wait.For(change);
    }

    IEnumerator<Wait> Load()
    {
        if (TeamFee.IsOpen)
        {
            // What came of the last change is not known yet, so what was read before does not count.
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
            Forget();
            if (UserManager.I.CurrentUser is not null) TeamFarewell.Tell();
            yield break;
        }
        TeamFee.Settle(team.Value);
        yield return Wait.For(People.I.Meet(team.Value!.Id));
        var isOther = Team?.Id != team.Value.Id;
        Show(team.Value);
        var own = Team!.Members.First(member => member.Uid == SocialAccountData.UserID);
        if (own.Level != SocialAccountData.UserLevel || own.Name != SocialAccountData.UserName) yield return Describe();
        yield return Wait.For(Rankings.I.Teams.Push(isForced: isOther));
        var place = new Reply<int>(answer => LeaderboardManager.I.GetRank(Cloud.Leaderboards.Teams, Team.Id, callback: answer));
        yield return place;
        if (!place.Succeeded || Place == place.Value + 1) yield break;
        Place = place.Value + 1;
        Changed?.Invoke();
    }

    void Show(GuildInfo team)
    {
        if (Team?.Id != team.Id) Watch(team.Id);
        Team = team;
        TeamFarewell.Remember(team.Name);
        TeamChat.I.Listen();
        Changed?.Invoke();
    }

    void Forget()
    {
        watching?.Dispose();
        (watching, Team, Place) = (null, null, 0);
        TeamChat.I.Listen();
        Changed?.Invoke();
    }

    /// <summary>Hears from now on who comes to this team, who goes, and how far they are.</summary>
    void Watch(string guildId)
    {
        watching?.Dispose();
        watching = FirestoreManager.I.ListenData(new Query(Collection.UserGuild).Where("id", guildId), Hear);
    }

    void Hear(IReadOnlyList<Document> found)
    {
        // What is changed from here is looked at in the end.
        if (Team is not { } former || changing is { IsRunning: true }) return;
        var members = former.Members.Select(member => member.Uid);
        if (found is [var document] && GuildInfo.Read(document) is var team && team.Members.Select(member => member.Uid).SequenceEqual(members))
            Show(team);
        // Others have to be looked up, and the player may not be among them any more.
        else LoadGuildInfo(isAnew: true);
    }

    /// <summary>Tells the team who the player is by now.</summary>
    static Reply<Fields> Describe() => new(answer => GuildManager.I.UpdateMemberInfo(
        new() { ["level"] = (long)SocialAccountData.UserLevel, ["name"] = SocialAccountData.UserName }, answer));

    IEnumerator<Wait> Join(GuildInfo team)
    {
        ITracking.I?.TrackEvent("teamchat_guild_join");
        // The cloud knows a player's level from the ranking.
        yield return Wait.For(Rankings.I.Players.Push());
        if (SocialAccountData.HasGuild)
        {
            // Nobody leaves for a team that has filled up meanwhile.
            GuildManager.I.Caching.Clear();
            var still = new Reply<GuildInfo>(answer => GuildManager.I.GetInfo(team.Id, answer));
            yield return still;
            var obstacle = still.Succeeded ? ObstacleTo(still.Value!) : SocialPopUpNotice.Failed;
            var hasLeft = false;
            if (obstacle is null) yield return Wait.For(Go(isOut => hasLeft = isOut));
            if (!hasLeft)
            {
                Refuse(obstacle);
                yield break;
            }
        }
        yield return new Reply<Fields>(answer => GuildManager.I.SendApplication(team.Id, answer));
        yield return Wait.For(Arrive());
    }

    IEnumerator<Wait> Found(Fields info)
    {
        ITracking.I?.TrackEvent("teamchat_create_guild");
        var mark = $"{Guid.NewGuid():N}";
        if (!TeamFee.TryTake(TeamRules.PriceCreateGuild, team: null, mark))
        {
            Refuse("You need more coins");
            yield break;
        }
        yield return new Reply<Fields>(answer => GuildManager.I.Create(TeamFee.Marked(info, mark), answer));
        yield return Wait.For(Arrive(mark));
    }

    /// <summary>The player's own document tells whether they are in: an answer may have been lost on its way.</summary>
    /// <param name="mark">Of the team that was to be founded.</param>
    IEnumerator<Wait> Arrive(string mark = "")
    {
        var isFounder = mark.Length > 0;
        var user = new Reply<Document>(UserManager.I.LoadUser);
        yield return user;
        if (!SocialAccountData.HasGuild)
        {
            // While nobody can tell, the coins wait: they are counted at the next look.
            if (user.Succeeded) TeamFee.Settle(null);
            Forget();
            Refuse();
            yield break;
        }
        yield return Describe();
        yield return Wait.For(Load());
        if (!isFounder) TeamChat.I.Announce(" joined the team");
        SocialPopUpManager.HideAllPopUp();
        if (isFounder && Team is not null && !TeamFee.IsMarked(Team, mark)) Refuse("You have a team already");
        // Who joins sees how they are made room for.
        else SocialPopUpManager.HideLoading(isFounder ? "Success!" : "");
        Sounds.I.Play("Decide");
        if (StateManager.I.CurrentStateName == "Home") StateHome.I.Pages.Choose(TabType.Guild);
    }

    IEnumerator<Wait> Leave()
    {
        var hasLeft = false;
        yield return Wait.For(Go(isOut => hasLeft = isOut));
        if (!hasLeft)
        {
            Refuse();
            yield break;
        }
        SocialPopUpManager.HideAllPopUp();
        SocialPopUpManager.HideLoading();
    }

    /// <summary>Out of the own team, with a word to those who stay. Tells whether it went well.</summary>
    IEnumerator<Wait> Go(Action<bool> answer)
    {
        ITracking.I?.TrackEvent("teamchat_guild_leave");
        var left = new Reply<Fields>(answer => GuildManager.I.Leave(answer));
        yield return left;
        if (!left.Succeeded)
        {
            // The answer may have been lost on its way.
            var user = new Reply<Document>(UserManager.I.LoadUser);
            yield return user;
            if (!user.Succeeded || SocialAccountData.HasGuild) yield break;
        }
        answer(true);
        TeamChat.I.Announce(" left the team");
        Forget();
        TeamFarewell.Forget();
    }

    IEnumerator<Wait> Remove(string memberId)
    {
        ITracking.I?.TrackEvent("teamchat_guild_kick");
        var removed = new Reply<Fields>(answer => GuildManager.I.KickMember(memberId, addToBlackList: false, answer));
        yield return removed;
        yield return Wait.For(Load());
        if (removed.Succeeded) SocialPopUpManager.HideLoading();
        else Refuse();
    }

    IEnumerator<Wait> Edit(Fields info)
    {
        ITracking.I?.TrackEvent("teamchat_edit_guild");
        var former = Team;
        if (!TeamFee.TryTake(TeamRules.PriceEditGuild, former))
        {
            Refuse("You need more coins");
            yield break;
        }
        yield return new Reply<Fields>(answer => GuildManager.I.UpdateInfo(info, answer));
        yield return Wait.For(Load());
        if (TeamFee.LookOf(Team) == TeamFee.LookOf(former))
        {
            Refuse();
            yield break;
        }
        SocialPopUpManager.HideAllPopUp();
        SocialPopUpManager.HideLoading("Success!");
    }

    static void Refuse(string? why = null) => SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(why ?? SocialPopUpNotice.Failed));
}
