using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Finds, joins, leads and leaves teams. Each answer raises an event of <see cref="GuildListener"/>, then calls back. Answers are cached for
/// a minute or until this player changes something. The answer to a change comes after the user's document was updated.</summary>
public sealed class GuildManager
{
    public static GuildManager I => Game.Current.Get(() => new GuildManager());

    public CachingManager Caching { get; } = new();

    static Fields? User => UserManager.I.CurrentUser;

    /// <summary>Calls back immediately if the user's document is known; otherwise reads it first.</summary>
    public void HasGuild(Action<bool> callback)
    {
        if (User is not null) callback(UserManager.I.HaveGuild);
        else UserManager.I.LoadUser(_ => callback(UserManager.I.HaveGuild));
    }

    /// <summary>Gets the teams whose field is equal to or greater than the value, in alphabetical order.</summary>
    public void Search(string field, string value, int limit, Action<Answer<IReadOnlyList<GuildInfo>>>? callback = null) => SendAndNotify(
        answer => FirestoreManager.I.QueryData(new Query(Collection.UserGuild).Where(field, Comparison.GreaterOrEqual, value) with { Limit = limit },
            found => answer(found.Succeeded
                ? found.Value.Select(GuildInfo.Read).ToList() : Answer<IReadOnlyList<GuildInfo>>.Failed(ErrorMessage.SearchGuildFailed))),
        listener => listener.OnSearch, callback);

    public void GetInfo(string guildId, Action<Answer<GuildInfo>>? callback = null) =>
        SendAndNotify(answer => Read(guildId, answer), listener => listener.OnGetInfo, callback);

    /// <summary>Gets the player's own team.</summary>
    public void LoadInfo(Action<Answer<GuildInfo>>? callback = null) => SendAndNotify(
        answer => RunInGuild(guildId => Read(guildId, guild =>
        {
            // The player may have been removed from the team: update the user's document.
            if (guild.Succeeded && !guild.Value.Members.Any(member => member.Uid == LoginManager.CurrentUser?.Id))
                UserManager.I.LoadUser(_ => answer(Answer<GuildInfo>.Failed(ErrorMessage.UserNoGuild)));
            else answer(guild);
        }), answer),
        listener => listener.OnLoadInfo, callback);

    /// <param name="query">A query for <see cref="Collection.UserGuild"/>. The next page begins after the document of the last team.</param>
    public void LoadGuildList(Query query, Action<Answer<IReadOnlyList<GuildInfo>>>? callback = null) => SendAndNotify(
        answer => Caching.Find(query, GuildInfo.Read, ErrorMessage.LoadGuildListFailed, answer), listener => listener.OnLoadList, callback);

    /// <param name="limit">Negative for all.</param>
    public void LoadMembers(string guildId, int limit = -1, Action<Answer<IReadOnlyList<Document>>>? callback = null) => SendAndNotify(
        answer => Caching.Find(new Query(Collection.User).Where("guild", Comparison.Equal, guildId) with { Limit = limit < 0 ? null : limit },
            member => member, ErrorMessage.LoadGuildMembersFailed, answer),
        listener => listener.OnLoadMembers, callback);

    /// <summary>Gets the applications to the player's team.</summary>
    public void LoadApplications(Action<Answer<IReadOnlyList<GuildApplication>>>? callback = null) => SendAndNotify(
        answer => RunInGuild(guildId => Caching.Find(new Query(Collection.GuildApplication).Where("guildId", Comparison.Equal, guildId),
            GuildApplication.Read, ErrorMessage.LoadGuildApplicationFailed, answer), answer),
        listener => listener.OnLoadApplications, callback);

    /// <summary>Gets the player's invitations.</summary>
    public void LoadInvitations(Action<Answer<IReadOnlyList<GuildApplication>>>? callback = null) => SendAndNotify(
        answer =>
        {
            if (User is null) answer(Answer<IReadOnlyList<GuildApplication>>.Failed(ErrorMessage.UserNotFound));
            else Caching.Find(new Query(Collection.GuildInvitation).Where("uid", Comparison.Equal, User.GetString("firebaseUserId")),
                GuildApplication.Read, ErrorMessage.LoadGuildInvitationFailed, answer);
        },
        listener => listener.OnLoadInvitations, callback);

    /// <param name="info">"name", "description", "badgeId", "levelRequire", "isPublic" and "country".</param>
    public void Create(Fields info, Action<Answer<Fields>>? callback = null) =>
        Change(CloudFunction.CreateGuild, info, listener => listener.OnCreate, callback);

    /// <summary>Joins a public team immediately, and applies to a private one.</summary>
    public void SendApplication(string guildId, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.SendGuildApplication, new() { ["guildId"] = guildId }, listener => listener.OnSendApplication, callback);

    public void ReplyApplication(string memberId, bool isAccept, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.ReplyGuildApplication, new() { ["memberId"] = memberId, ["isAccept"] = isAccept },
        listener => isAccept ? listener.OnAcceptApplication : listener.OnDenyApplication, callback);

    public void SendInvitation(string uid, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.SendGuildInvitation, new() { ["uid"] = uid }, listener => listener.OnSendInvitation, callback);

    public void ReplyInvitation(string guildId, bool isAccept, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.ReplyGuildInvitation, new() { ["guildId"] = guildId, ["isAccept"] = isAccept },
        listener => isAccept ? listener.OnAcceptInvitation : listener.OnDenyInvitation, callback);

    /// <param name="role"><see cref="MemberInfo.Admin"/> makes the member the new admin, instead of the player.</param>
    public void UpdateMemberRole(string memberId, string role, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.UpdateGuildMemberRole, new() { ["memberId"] = memberId, ["role"] = role }, listener => listener.OnUpdateMemberRole, callback);

    /// <param name="info">Any of the player's "name", "level" and "help".</param>
    public void UpdateMemberInfo(Fields info, Action<Answer<Fields>>? callback = null) =>
        Change(CloudFunction.UpdateGuildMemberInfo, info, listener => listener.OnUpdateMemberInfo, callback);

    /// <param name="info">Any of "name", "description", "badgeId" and "levelRequire".</param>
    public void UpdateInfo(Fields info, Action<Answer<Fields>>? callback = null) =>
        Change(CloudFunction.UpdateGuildInfo, info, listener => listener.OnUpdateInfo, callback);

    public void UpdateSharedData(Fields data, Action<Answer<Fields>>? callback = null) =>
        Change(CloudFunction.UpdateGuildSharedData, data, listener => listener.OnUpdateSharedData, callback);

    /// <param name="addToBlackList">Whether to ban the player as well, so that they cannot return.</param>
    public void KickMember(string memberId, bool addToBlackList, Action<Answer<Fields>>? callback = null) => Change(
        CloudFunction.KickGuildMember, new() { ["memberId"] = memberId, ["addToBlackList"] = addToBlackList },
        listener => listener.OnKickMember, callback);

    public void Leave(Action<Answer<Fields>>? callback = null) => Change(CloudFunction.LeaveGuild, [], listener => listener.OnLeave, callback);

    void Read(string guildId, Action<Answer<GuildInfo>> answer) =>
        Caching.Get(Collection.UserGuild, guildId, GuildInfo.Read, ErrorMessage.LoadGuildFailed, answer);

    static void RunInGuild<T>(Action<string> run, Action<Answer<T>> answer)
    {
        if (UserManager.I.HaveGuild) run(User!.GetString("guild"));
        else answer(Answer<T>.Failed(User is null ? ErrorMessage.UserNotFound : ErrorMessage.UserNoGuild));
    }

    void Change(string function, Fields arguments, Func<GuildListener, Action<Answer<Fields>>?> listeners, Action<Answer<Fields>>? callback) =>
        SendAndNotify(
            send => CloudFunctionManager.I.Call(function, arguments, answer =>
            {
                if (answer.Succeeded)
                {
                    Caching.Clear();
                    UserManager.I.LoadUser(_ => send(answer));
                }
                else send(answer);
            }),
            listeners, callback);

    static void SendAndNotify<T>(Action<Action<Answer<T>>> send, Func<GuildListener, Action<Answer<T>>?> listeners, Action<Answer<T>>? callback) =>
        send(answer =>
        {
            SafeCall.Raise("A listener to teams", listeners(GuildListener.I), handler => handler(answer));
            callback?.Invoke(answer);
        });
}
