namespace Trillium.Cloud;

/// <summary>Chat notices that a player has joined or left a team. The player's client sends each once, and the cloud sets the text.</summary>
static class MembershipNotices
{
    const string Joined = "joined", Left = "left";
    static readonly TimeSpan maxDelay = TimeSpan.FromMinutes(1);

    public static bool IsNotice(Fields message) => message.GetString("typeChat") == "notification";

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
            && move.GetTimestamp("at") is { } movedAt && movedAt.Time + maxDelay > store.UtcNow && store.Read(new(Collections.Guild, guildId)).Exists;
        if (!isRecent) throw new RequestRejectedException("Nobody has just come or gone");
        store.Merge(caller.RecentActionsPath, new() { [action] = new Fields { ["at"] = Marker.Delete } });
        return $"{caller.User.GetString("displayName", "Somebody")} {action} the team";
    }

    static void Record(Store store, string id, string guildId, string action) =>
        store.Merge(GetPath(id), new() { [action] = new Fields { ["guild"] = guildId, ["at"] = Marker.Now } });

    static DocumentPath GetPath(string id) => new(Collections.RecentActions, id);
}
