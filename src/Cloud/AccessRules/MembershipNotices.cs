namespace Trillium.Cloud;

/// <summary>Chat notices that a player has joined or left a team, or leads it now. The player's client sends the first two once each, and the cloud
/// sets the text.</summary>
static class MembershipNotices
{
    const string Type = "notification", Joined = "joined", Left = "left";
    static readonly TimeSpan maxNoticeDelay = TimeSpan.FromMinutes(1), adminNoticeLifetime = TimeSpan.FromDays(7);

    public static bool IsNotice(Fields message) => message.GetString("typeChat") == Type;

    public static void RecordJoin(Store store, string id, string guildId) => Record(store, id, guildId, Joined);

    public static void RecordLeave(Store store, string id, string guildId) => Record(store, id, guildId, Left);

    /// <summary>Whether this is the team that the player left last.</summary>
    public static bool HasLeft(Store store, string id, string guildId) =>
        Ids.IsValid(id) && store.Read(GetPath(id)).Fields.GetFields(Left)?.GetString("guild") == guildId;

    /// <summary>Returns the text of the caller's notice. Throws if it was already sent, or if the caller has not joined or left recently.</summary>
    public static string CreateText(Caller caller, string guildId)
    {
        var (store, action) = (caller.Store, guildId == caller.GuildId ? Joined : Left);
        var isRecent = store.Read(caller.RecentActionsPath).Fields.GetFields(action) is { } move && move.GetString("guild") == guildId
            && move.GetTimestamp("at") is { } movedAt && movedAt.Time + maxNoticeDelay > store.UtcNow
            && store.Read(new(Collections.Guild, guildId)).Exists;
        if (!isRecent) throw new RequestRejectedException("Nobody has just come or gone");
        store.Merge(caller.RecentActionsPath, new() { [action] = new Fields { ["at"] = Marker.Delete } });
        return $"{caller.User.GetString("displayName", "Somebody")} {action} the team";
    }

    /// <summary>Tells a team who leads it now. Replaces the previous such notice, so that their number is limited.</summary>
    public static void WriteNewAdmin(Store store, string guildId, string id) => store.Write(new(Collections.Chat, $"{guildId}_head"), new()
    {
        ["channel"] = guildId,
        ["message"] = $"{store.Read(new(Collections.User, id)).Fields.GetString("displayName", "Somebody")} leads the team now",
        ["typeChat"] = Type,
        ["sender"] = id,
        ["createdAt"] = Marker.Now,
        ["updatedAt"] = Marker.Now,
        ["ttl"] = Timestamp.From(store.UtcNow + adminNoticeLifetime),
    });

    static void Record(Store store, string id, string guildId, string action) =>
        store.Merge(GetPath(id), new() { [action] = new Fields { ["guild"] = guildId, ["at"] = Marker.Now } });

    static DocumentPath GetPath(string id) => new(Collections.RecentActions, id);
}
