namespace Trillium.Cloud;

/// <summary>Chat messages about who has joined or left a team, or leads it now.</summary>
static class MembershipNotices
{
    public const string MessageType = "notification";

    const string Joined = "joined", Left = "left";
    static readonly TimeSpan maxNoticeDelay = TimeSpan.FromMinutes(1), adminNoticeLifetime = TimeSpan.FromDays(7);

    public static bool IsNotice(Fields message) => message.GetString("typeChat") == MessageType;

    public static void RecordJoin(Store store, string playerId, string guildId) => Record(store, playerId, guildId, Joined);

    public static void RecordLeave(Store store, string playerId, string guildId) => Record(store, playerId, guildId, Left);

    /// <summary>Whether this is the last team that the player has left. Being removed by the admin does not count.</summary>
    public static bool HasLeft(Store store, string playerId, string guildId) =>
        Ids.IsValid(playerId) && store.Read(GetRecentActionsPath(playerId)).Fields.GetFields(Left)?.GetString("guild") == guildId;

    /// <summary>Returns the text of the caller's notice about joining or leaving. Each notice can be sent once, within a minute.</summary>
    public static string ConsumeNotice(Caller caller, string guildId)
    {
        var (store, action) = (caller.Store, guildId == caller.GuildId ? Joined : Left);
        var isRecent = store.Read(caller.RecentActionsPath).Fields.GetFields(action) is { } lastAction && lastAction.GetString("guild") == guildId
            && store.IsRecent(lastAction.GetTimestamp("at"), maxNoticeDelay)
            && store.Read(new(Collections.Guild, guildId)).Exists;
        if (!isRecent) throw new RequestRejectedException("Nobody has just come or gone");
        // Somebody could fill the chat by joining and leaving again and again, with any text as a name.
        BanList.RejectMuted(caller);
        store.Merge(caller.RecentActionsPath, new() { [action] = new Fields { ["at"] = Marker.Delete } });
        return $"{caller.User.GetString("displayName", "Somebody")} {action} the team";
    }

    /// <summary>Tells a team who leads it now. Replaces the previous message about this.</summary>
    public static void WriteAdminNotice(Store store, string guildId, string adminId) => store.Write(new(Collections.Chat, $"{guildId}_head"), new()
    {
        ["channel"] = guildId,
        ["message"] = $"{store.Read(new(Collections.User, adminId)).Fields.GetString("displayName", "Somebody")} leads the team now",
        ["typeChat"] = MessageType,
        ["sender"] = adminId,
        ["createdAt"] = Marker.Now,
        ["updatedAt"] = Marker.Now,
        ["ttl"] = store.GetExpiry(adminNoticeLifetime),
    });

    static void Record(Store store, string playerId, string guildId, string action) =>
        store.Merge(GetRecentActionsPath(playerId), new() { [action] = new Fields { ["guild"] = guildId, ["at"] = store.Now } });

    static DocumentPath GetRecentActionsPath(string playerId) => new(Collections.RecentActions, playerId);
}
