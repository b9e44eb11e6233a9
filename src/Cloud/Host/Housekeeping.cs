namespace Trillium.Cloud;

/// <summary>What the cloud does by itself: throws away what has had its time, and closes seasons.</summary>
static class Housekeeping
{
    /// <summary>So many go in one commit, so that no player waits long.</summary>
    const int MostAtOnce = 50;

    static readonly TimeSpan pause = TimeSpan.FromMinutes(1);

    /// <summary>Makes what has to be there before the first player comes.</summary>
    public static void Prepare(Store store)
    {
        foreach (var (id, fields) in Boards.All)
            if (!store.Read(new(Collections.Board, id)).Exists) store.Write(new(Collections.Board, id), fields);
    }

    /// <summary>Of all who share the store, one does it each minute. True when a portion was done and more may be waiting.</summary>
    public static bool Run(Store store, CloudSettings settings)
    {
        var path = new DocumentPath(Collections.State, "housekeeping");
        if (store.EraseExpired(Collections.Own, except: Collections.Account) | store.Clean() | Throw(store)
            || Seasons.Sweep(store) || Farewells.Sweep(store)) return true;
        if (store.Read(path).Fields.Stamp("at") is { } last && (store.Date - last.Date).Duration() < pause) return false;
        store.Write(path, new() { ["at"] = Stamp.Of(store.Date) });
        foreach (var board in store.Find(new(Collections.Board)))
            if (board.Fields.Map("seasonal") is not null) Seasons.Keep(store, board, settings.Zone);
        return true;
    }

    /// <summary>What has had its time goes; true when there was any.</summary>
    static bool Throw(Store store)
    {
        var expired = store.FindExpired(MostAtOnce);
        foreach (var document in expired)
        {
            if (document.Path.Collection is Collections.User or Collections.Account) Leave(store, document);
            else store.Delete(document.Path);
        }
        return expired.Count > 0;
    }

    /// <summary>Only an account that nobody ever used goes. The mark may be older than its first use.</summary>
    /// <param name="marked">The account itself, or what its player tells of themselves, which has a mark of its own.</param>
    static void Leave(Store store, Document marked)
    {
        var user = store.Read(new(Collections.User, marked.Id));
        if (marked.Path == user.Path ? UserRule.IsUsed(user.Fields) : user.Exists) store.Merge(marked.Path, new() { ["ttl"] = Marker.Delete });
        else Accounts.Remove(store, marked.Id);
    }
}
