namespace Trillium.Cloud;

/// <summary>Players and teams that are kept out of all rankings, by whoever runs the cloud.</summary>
public static class Unranked
{
    const int MostNamed = 10;

    /// <summary>Takes out who stands there by this name or id, or lets them in again, also while the cloud is running. Answers what was done or,
    /// when it is not clear who is meant, whom one could mean.</summary>
    public static string Toggle(Database database, string who)
    {
        using var store = new Store(database, TimeProvider.System);
        store.Begin();
        var answer = Toggle(store, who);
        store.Commit();
        return answer;
    }

    internal static bool Holds(Store store, string id) => store.Read(PathOf(id)).Exists;

    static string Toggle(Store store, string who)
    {
        if (Ids.IsId(who) && Holds(store, who))
        {
            store.Delete(PathOf(who));
            return $"{who} may stand in the rankings again";
        }
        List<Document> Find(string field) => store.Find(new Query(Collections.Rank).Where(field, who));
        // Somebody may be called by the id of another.
        var meant = (Find("uid") is { Count: > 0 } known ? known : Find("displayName")).GroupBy(IdOf).ToList();
        if (meant is [var one])
        {
            Ranks.Forget(store, one.Key);
            store.Write(PathOf(one.Key), new() { ["at"] = Marker.Now });
            return $"{one.First().Fields.Text("displayName")} is in no ranking any more. The same for {one.Key} lets them in again";
        }
        var best = store.Find(new(Collections.Board))
            .SelectMany(board => store.Find(Ranks.Sort(Ranks.Of(store, board), board) with { Limit = MostNamed }));
        return string.Join('\n', (meant.Count > 0 ? meant : best.GroupBy(IdOf)).Select(Describe).Prepend("Name one of these by the id:"));
    }

    static string IdOf(Document entry) => entry.Fields.Text("uid");

    static string Describe(IGrouping<string, Document> entries) =>
        $"{entries.Key}  {entries.First().Fields.Text("displayName")}, {string.Join(" and ", entries.Select(entry => entry.Fields.Whole("value")))}";

    static DocumentPath PathOf(string id) => new(Collections.Unranked, id);
}
