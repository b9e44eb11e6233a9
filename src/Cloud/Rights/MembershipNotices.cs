namespace Trillium.Cloud;

/// <summary>The lines that tell a team who has come and who has gone. Whoever it was sends them, once, and the cloud sets the words.</summary>
static class Notices
{
    const string Joined = "joined", Left = "left";
    static readonly TimeSpan patience = TimeSpan.FromMinutes(1);

    public static bool IsOne(Fields message) => message.Text("typeChat") == "notification";

    public static void Join(Store store, string id, string guild) => Remember(store, id, guild, Joined);

    public static void Leave(Store store, string id, string guild) => Remember(store, id, guild, Left);

    /// <summary>Whether this is the team that a player has left last.</summary>
    public static bool HasLeft(Store store, string id, string guild) =>
        Ids.IsId(id) && store.Read(PathOf(id)).Fields.Map(Left)?.Text("guild") == guild;

    /// <summary>What a team may be told of the caller now.</summary>
    public static string Take(Caller caller, string guild)
    {
        var (store, what) = (caller.Store, guild == caller.Guild ? Joined : Left);
        var isNews = store.Read(caller.Memory).Fields.Map(what) is { } move && move.Text("guild") == guild
            && move.Stamp("at") is { } at && at.Date + patience > store.Date && store.Read(new(Collections.Guild, guild)).Exists;
        if (!isNews) throw new Refusal("Nobody has just come or gone");
        store.Merge(caller.Memory, new() { [what] = new Fields { ["at"] = Marker.Delete } });
        return $"{caller.User.Text("displayName", "Somebody")} {what} the team";
    }

    static void Remember(Store store, string id, string guild, string what) =>
        store.Merge(PathOf(id), new() { [what] = new Fields { ["guild"] = guild, ["at"] = Marker.Now } });

    static DocumentPath PathOf(string id) => new(Collections.Memory, id);
}
