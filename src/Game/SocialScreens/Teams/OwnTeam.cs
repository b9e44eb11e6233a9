using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The player's team, kept up to date with the cloud. <see cref="SocialGuildManager"/> changes it.</summary>
public sealed class OwnTeam
{
    Routine? loadRoutine, changeRoutine;
    IDisposable? subscription;

    public static OwnTeam I => Game.Current.Get(() => new OwnTeam());

    /// <summary>Null if the player has no team, or if it has not been loaded.</summary>
    public GuildInfo? Info { get; private set; }

    /// <summary>The team's members, the highest level first.</summary>
    public IReadOnlyList<TeamMember> Members => Info is null ? [] : ProfileCache.I.GetMembers(Info);

    /// <summary>The team's place in the ranking, counted from 1; 0 for none, or until the place has been loaded.</summary>
    public int Place { get; private set; }

    /// <summary>Whether the player is the head of the team.</summary>
    public bool IsHead => Player is { IsAdmin: true };

    /// <summary>Whether <see cref="Info"/> is the team that the player's profile names, if any.</summary>
    public bool IsUpToDate => SocialAccountData.GuildId == (Info?.Id ?? "");

    /// <summary>Whether <see cref="Reload"/> is running. False during a change, even while it loads the team.</summary>
    public bool IsLoading => loadRoutine is { IsRunning: true };
    public bool IsChanging => changeRoutine is { IsRunning: true };

    public event Action? Changed;

    MemberInfo? Player => Info?.Members.FirstOrDefault(member => member.Uid == SocialAccountData.UserID);

    /// <summary>Loads the team again, unless a change to it is running or the player's profile is unknown.</summary>
    /// <param name="clearsCache">Whether to clear the cache of <see cref="GuildManager"/> first.</param>
    public void Reload(bool clearsCache = false)
    {
        if (IsChanging || UserManager.I.CurrentUser is null) return;
        if (clearsCache) GuildManager.I.Caching.Clear();
        loadRoutine?.Cancel();
        loadRoutine = Game.Current.Scope.Run(Load(), "Team");
    }

    /// <summary>Waits until the team is up to date, or could not be loaded.</summary>
    public IEnumerator<Wait> WaitUntilLoaded()
    {
        if (!IsUpToDate && !IsLoading) Reload();
        yield return Wait.Until(() => IsUpToDate || !IsLoading);
    }

    /// <summary>Runs the steps of a change to the team, even if the screen that started them is closed.</summary>
    public void Change(IEnumerator<Wait> steps)
    {
        loadRoutine?.Cancel();
        changeRoutine = Game.Current.Scope.Run(steps, "Team");
    }

    /// <summary>Loads the team, its members and its place in the ranking. Outside a change to the team, call <see cref="Reload"/> instead.</summary>
    public IEnumerator<Wait> Load()
    {
        if (TeamFee.IsPending)
        {
            // The result of the last paid change is unknown, and the cache may contain the team as it was before.
            GuildManager.I.Caching.Clear();
            var user = new Request<Document>(UserManager.I.LoadUser);
            yield return user;
            if (!user.Succeeded) yield break;
        }
        var previous = Info;
        var team = new Request<GuildInfo>(GuildManager.I.LoadInfo);
        yield return team;
        if (!team.Succeeded)
        {
            // Without a profile, it is unknown whether the player has a team: they may have signed out meanwhile.
            if (SocialAccountData.HasGuild || UserManager.I.CurrentUser is null) yield break;
            Clear();
            TeamFee.Settle(null);
            TeamRemovalNotice.ShowIfRemoved();
            yield break;
        }
        TeamFee.Settle(team.Value);
        yield return Wait.For(ProfileCache.I.LoadMembers(team.Value!.Id));
        var isFirstLoad = Info?.Id != team.Value.Id;
        // The subscription may have changed the team meanwhile. Compare no versions: they are lower if the server runs with an older backup.
        SetTeam(isFirstLoad || Info == previous ? team.Value : Info!);
        // The player may have signed out meanwhile.
        if (Player is null) yield break;
        yield return Wait.For(Rankings.I.Teams.Push(isForced: isFirstLoad));
        var rank = new Request<int>(onAnswer => LeaderboardManager.I.GetRank(Leaderboards.Teams, Info!.Id, callback: onAnswer));
        yield return rank;
        if (!rank.Succeeded || Place == rank.Value + 1) yield break;
        Place = rank.Value + 1;
        Changed?.Invoke();
    }

    /// <summary>Forgets the team, for example because the player has left it.</summary>
    public void Clear()
    {
        subscription?.Dispose();
        (subscription, Info, Place) = (null, null, 0);
        TeamChat.I.Listen();
        Changed?.Invoke();
    }

    void SetTeam(GuildInfo team)
    {
        if (Info?.Id != team.Id)
        {
            Place = 0;
            subscription?.Dispose();
            subscription = FirestoreManager.I.ListenData(new Query(Collection.UserGuild).Where("id", team.Id), OnChanged);
        }
        Info = team;
        TeamRemovalNotice.Remember(team.Name);
        TeamChat.I.Listen();
        Changed?.Invoke();
    }

    void OnChanged(IReadOnlyList<Document> found)
    {
        GuildManager.I.Caching.Clear();
        if (Info is not { } previous) return;
        if (IsChanging)
        {
            Game.Current.Scope.Run(ApplyAfterChange(found, previous.Id));
            return;
        }
        if (found is not [var document])
        {
            // The team was deleted: read in the player's document whether they are in another one.
            UserManager.I.LoadUser(_ => Reload());
            return;
        }
        var team = GuildInfo.Read(document);
        // Show the change at once: the connection could be lost before the team is loaded again.
        if (team.Members.Any(member => member.Uid == SocialAccountData.UserID)) SetTeam(team);
        // Load new and renamed profiles, and check whether the player is still a member.
        if (!GetIdsAndNames(team).SequenceEqual(GetIdsAndNames(previous))) Reload();

        static IEnumerable<(string, string)> GetIdsAndNames(GuildInfo team) => team.Members.Select(member => (member.Uid, member.Name));
    }

    /// <summary>Waits until a change made on this device has updated the team. Its steps may have read the team before somebody else changed
    /// it.</summary>
    IEnumerator<Wait> ApplyAfterChange(IReadOnlyList<Document> found, string teamId)
    {
        yield return Wait.Until(() => !IsChanging);
        if (Info?.Id == teamId) OnChanged(found);
    }
}
