using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The player's team, kept up to date with the cloud. <see cref="SocialGuildManager"/> changes it.</summary>
public sealed class OwnTeam
{
    Routine? loading, change;
    IDisposable? subscription;

    public static OwnTeam I => Game.Current.Get(() => new OwnTeam());

    /// <summary>The team as last loaded; null if there is none, or it has not been loaded yet.</summary>
    public GuildInfo? Info { get; private set; }

    /// <summary>The team's members, the highest level first.</summary>
    public IReadOnlyList<TeamMember> Members => Info is null ? [] : ProfileCache.I.GetMembers(Info);

    /// <summary>The team's place in the ranking, counted from 1; 0 if it has none.</summary>
    public int Place { get; private set; }

    /// <summary>Whether the player is the head of the team.</summary>
    public bool IsHead => Player is { IsAdmin: true };

    public bool IsLoading => loading is { IsRunning: true };
    public bool IsChanging => change is { IsRunning: true };

    /// <summary>Raised when the team has been loaded again or is another one.</summary>
    public event Action? Changed;

    MemberInfo? Player => Info?.Members.FirstOrDefault(member => member.Uid == SocialAccountData.UserID);

    /// <summary>Loads the team again, unless a change is running. Tells players who have been removed from it.</summary>
    /// <param name="ignoresCache">Ignores the cache, because something has changed.</param>
    public void Reload(bool ignoresCache = false)
    {
        if (IsChanging || SocialAccountData.UserID.Length == 0) return;
        if (ignoresCache) GuildManager.I.Caching.Clear();
        loading?.Cancel();
        loading = Game.Current.Scope.Run(Load(), "Team");
    }

    /// <summary>Runs the steps of a change, which load the team themselves. They continue if the screen that started them is closed.</summary>
    public void Change(IEnumerator<Wait> steps)
    {
        loading?.Cancel();
        change = Game.Current.Scope.Run(steps, "Team");
    }

    /// <summary>Counts the gifts that the player has sent to members of the team.</summary>
    public void AddHelp()
    {
        if (Player is not { } player) return;
        var helpful = player with { Help = player.Help + 1 };
        Info = Info! with { Members = [.. Info.Members.Select(member => member == player ? helpful : member)] };
        GuildManager.I.UpdateMemberInfo(new() { ["help"] = (long)helpful.Help });
    }

    public IEnumerator<Wait> Load()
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
            Clear();
            // A lost connection clears the current user. It is unknown then whether the player has a team.
            if (UserManager.I.CurrentUser is null) yield break;
            TeamFee.Settle(null);
            TeamRemovalNotice.ShowIfRemoved();
            yield break;
        }
        TeamFee.Settle(team.Value);
        yield return Wait.For(ProfileCache.I.LoadMembers(team.Value!.Id));
        var isOther = Info?.Id != team.Value.Id;
        Set(team.Value);
        if ((Player!.Level, Player.Name) != (SocialAccountData.UserLevel, SocialAccountData.UserName)) yield return UpdatePlayer();
        yield return Wait.For(Rankings.I.Teams.Push(isForced: isOther));
        var place = new Reply<int>(answer => LeaderboardManager.I.GetRank(Leaderboards.Teams, Info!.Id, callback: answer));
        yield return place;
        if (!place.Succeeded || Place == place.Value + 1) yield break;
        Place = place.Value + 1;
        Changed?.Invoke();
    }

    /// <summary>Called when the player is not in a team any more.</summary>
    public void Clear()
    {
        subscription?.Dispose();
        (subscription, Info, Place) = (null, null, 0);
        TeamChat.I.Listen();
        Changed?.Invoke();
    }

    /// <summary>Sends the player's current level and name to the team.</summary>
    public static Reply<Fields> UpdatePlayer() => new(answer => GuildManager.I.UpdateMemberInfo(
        new() { ["level"] = (long)SocialAccountData.UserLevel, ["name"] = SocialAccountData.UserName }, answer));

    void Set(GuildInfo team)
    {
        if (Info?.Id != team.Id)
        {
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
        // A change made on this device loads the team when it is complete.
        if (Info is not { } previous || IsChanging) return;
        var members = previous.Members.Select(member => member.Uid);
        if (found is [var document] && GuildInfo.Read(document) is var team && team.Members.Select(member => member.Uid).SequenceEqual(members))
            Set(team);
        // New members have to be loaded, and the player may have been removed.
        else Reload(ignoresCache: true);
    }
}
