using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Finds, joins, leads and leaves teams. Each answer raises an event of <see cref="GuildListener"/>, then calls back.</summary>
public sealed class GuildManager
{
    public static GuildManager I => Game.Current.Get(() => new GuildManager());

    public CachingManager Caching { get; } = new();

    static Fields? User => UserManager.I.CurrentUser;

    /// <summary>Calls back with whether the player is in a team. Reads the user's document first if it is unknown.</summary>
    public void HasGuild(Action<bool> callback)
    {
        if (User is not null) callback(UserManager.I.HaveGuild);
        else UserManager.I.LoadUser(_ => callback(UserManager.I.HaveGuild));
    }

    /// <summary>Gets teams in alphabetical order of a field, beginning at the given text.</summary>
    public void Search(string field, string text, int limit, Action<Answer<IReadOnlyList<GuildInfo>>>? callback = null) => SendAndNotify(
        onAnswer => FirestoreManager.I.QueryData(new Query(Collection.UserGuild).Where(field, Comparison.GreaterOrEqual, text) with { Limit = limit },
            answer => onAnswer(answer.Succeeded
                ? answer.Value.Select(GuildInfo.Read).ToList() : Answer<IReadOnlyList<GuildInfo>>.Failed(ErrorMessage.SearchGuildFailed))),
        listener => listener.OnSearch, callback);

    public void GetInfo(string guildId, Action<Answer<GuildInfo>>? callback = null) =>
        SendAndNotify(onAnswer => Read(guildId, onAnswer), listener => listener.OnGetInfo, callback);

    /// <summary>Gets the player's own team.</summary>
    public void LoadInfo(Action<Answer<GuildInfo>>? callback = null) => SendAndNotify(
        onAnswer => RunWithGuildId(guildId => Read(guildId, answer =>
        {
            // If the player was removed from the team, read their document again: this device's copy still contains the team.
            if (answer.Succeeded && !answer.Value.Members.Any(member => member.Uid == LoginManager.CurrentUser?.Id))
                UserManager.I.LoadUser(_ => onAnswer(Answer<GuildInfo>.Failed(ErrorMessage.UserNoGuild)));
            else onAnswer(answer);
        }), onAnswer),
        listener => listener.OnLoadInfo, callback);

    /// <param name="query">Query for the collection <see cref="Collection.UserGuild"/>.</param>
    public void LoadGuildList(Query query, Action<Answer<IReadOnlyList<GuildInfo>>>? callback = null) => SendAndNotify(
        onAnswer => Caching.Find(query, GuildInfo.Read, ErrorMessage.LoadGuildListFailed, onAnswer), listener => listener.OnLoadList, callback);

    /// <param name="limit">Maximum number of members; negative for all.</param>
    public void LoadMembers(string guildId, int limit = -1, Action<Answer<IReadOnlyList<Document>>>? callback = null) => SendAndNotify(
        onAnswer => Caching.Find(new Query(Collection.User).Where("guild", Comparison.Equal, guildId) with { Limit = limit < 0 ? null : limit },
            member => member, ErrorMessage.LoadGuildMembersFailed, onAnswer),
        listener => listener.OnLoadMembers, callback);

    /// <summary>Gets the applications to the player's team. Only its admin receives any.</summary>
    public void LoadApplications(Action<Answer<IReadOnlyList<GuildApplication>>>? callback = null) => SendAndNotify(
        onAnswer => RunWithGuildId(guildId => Caching.Find(new Query(Collection.GuildApplication).Where("guildId", Comparison.Equal, guildId),
            GuildApplication.Read, ErrorMessage.LoadGuildApplicationFailed, onAnswer), onAnswer),
        listener => listener.OnLoadApplications, callback);

    /// <summary>Gets the invitations to teams that the player has received.</summary>
    public void LoadInvitations(Action<Answer<IReadOnlyList<GuildApplication>>>? callback = null) => SendAndNotify(
        onAnswer =>
        {
            if (LoginManager.CurrentUser is not { } user) onAnswer(Answer<IReadOnlyList<GuildApplication>>.Failed(ErrorMessage.UserNotFound));
            else Caching.Find(new Query(Collection.GuildInvitation).Where("uid", Comparison.Equal, user.Id),
                GuildApplication.Read, ErrorMessage.LoadGuildInvitationFailed, onAnswer);
        },
        listener => listener.OnLoadInvitations, callback);

    /// <param name="info">Fields of the new team: "name", "description", "badgeId", "levelRequire", "isPublic", "country" and "sharedData".</param>
    public void Create(Fields info, Action<Answer<Fields>>? callback = null) =>
        Change(CloudFunction.CreateGuild, info, listener => listener.OnCreate, callback);

    /// <summary>Joins a public team immediately, and applies to a private one.</summary>
    public void SendApplication(string guildId, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.SendGuildApplication, new() { ["guildId"] = guildId }, listener => listener.OnSendApplication, callback);

    public void ReplyApplication(string applicantId, bool isAccepted, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.ReplyGuildApplication, new() { ["memberId"] = applicantId, ["isAccept"] = isAccepted },
        listener => isAccepted ? listener.OnAcceptApplication : listener.OnDenyApplication, callback);

    public void SendInvitation(string uid, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.SendGuildInvitation, new() { ["uid"] = uid }, listener => listener.OnSendInvitation, callback);

    public void ReplyInvitation(string guildId, bool isAccepted, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.ReplyGuildInvitation, new() { ["guildId"] = guildId, ["isAccept"] = isAccepted },
        listener => isAccepted ? listener.OnAcceptInvitation : listener.OnDenyInvitation, callback);

    /// <param name="role"><see cref="MemberInfo.Admin"/> makes the member the new admin, instead of the player.</param>
    public void UpdateMemberRole(string memberId, string role, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.UpdateGuildMemberRole, new() { ["memberId"] = memberId, ["role"] = role }, listener => listener.OnUpdateMemberRole, callback);

    /// <summary>Updates the player's entry in the team. The cloud takes the name from the profile. It does the same itself when the name changes, or
    /// the level in the leaderboard of players.</summary>
    /// <param name="info">Contains the player's "level".</param>
    public void UpdateMemberInfo(Fields info, Action<Answer<Fields>>? callback = null) =>
        Change(CloudFunction.UpdateGuildMemberInfo, info, listener => listener.OnUpdateMemberInfo, callback);

    /// <param name="info">Fields of the team to change: any of "name", "description", "badgeId" and "levelRequire".</param>
    public void UpdateInfo(Fields info, Action<Answer<Fields>>? callback = null) =>
        Change(CloudFunction.UpdateGuildInfo, info, listener => listener.OnUpdateInfo, callback);

    /// <summary>Changes data that all members of the team share.</summary>
    public void UpdateSharedData(Fields data, Action<Answer<Fields>>? callback = null) =>
        Change(CloudFunction.UpdateGuildSharedData, data, listener => listener.OnUpdateSharedData, callback);

    /// <param name="addToBlackList">Whether to ban the member as well, so that they cannot return.</param>
    public void KickMember(string memberId, bool addToBlackList, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.KickGuildMember, new() { ["memberId"] = memberId, ["addToBlackList"] = addToBlackList },
        listener => listener.OnKickMember, callback);

    public void Leave(Action<Answer<Fields>>? callback = null) => Change(CloudFunction.LeaveGuild, [], listener => listener.OnLeave, callback);

    /// <summary>The answer can come from the cache and be up to a minute old.</summary>
    void Read(string guildId, Action<Answer<GuildInfo>> onAnswer) =>
        Caching.Get(Collection.UserGuild, guildId, GuildInfo.Read, ErrorMessage.LoadGuildFailed, onAnswer);

    /// <summary>Calls the first delegate with the id of the player's team, or reports an error if they have none.</summary>
    static void RunWithGuildId<T>(Action<string> run, Action<Answer<T>> onAnswer)
    {
        if (UserManager.I.HaveGuild) run(User!.GetString("guild"));
        else onAnswer(Answer<T>.Failed(User is null ? ErrorMessage.UserNotFound : ErrorMessage.UserNoGuild));
    }

    /// <summary>Calls a cloud function that changes a team. On success, reads the player's document again, because it contains the team's
    /// id.</summary>
    void Change(string function, Fields arguments, Func<GuildListener, Action<Answer<Fields>>?> getEvent, Action<Answer<Fields>>? callback) =>
        SendAndNotify(
            onAnswer => CloudFunctionManager.I.Call(function, arguments, answer =>
            {
                if (answer.Succeeded)
                {
                    Caching.Clear();
                    // The rankings contain teams, and the names of the players' teams.
                    LeaderboardManager.I.Caching.Clear();
                    UserManager.I.LoadUser(_ => onAnswer(answer));
                }
                else onAnswer(answer);
            }),
            getEvent, callback);

    static void SendAndNotify<T>(Action<Action<Answer<T>>> send, Func<GuildListener, Action<Answer<T>>?> getEvent, Action<Answer<T>>? callback) =>
        send(answer =>
        {
            SafeCall.Raise("A listener to teams", getEvent(GuildListener.I), handler => handler(answer));
            callback?.Invoke(answer);
        });
}
