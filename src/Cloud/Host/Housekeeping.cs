namespace Trillium.Cloud;

/// <summary>What the cloud does by itself: throws away what has had its time, and closes seasons.</summary>
static class Housekeeping
{
    const int MostAtOnce = 500;

    static readonly TimeSpan pause = TimeSpan.FromMinutes(1);

    /// <summary>Makes what has to be there before the first player comes.</summary>
    public static void Prepare(Store store)
    {
        foreach (var (id, fields) in Boards.All)
            if (!store.Read($"{Collections.Board}/{id}").Exists) store.Write($"{Collections.Board}/{id}", fields);
    }

    /// <summary>Of all who share the store, one does it each minute.</summary>
    public static void Run(Store store, CloudSettings settings)
    {
        const string path = $"{Collections.State}/housekeeping";
        if (store.Read(path).Fields.Stamp("at") is { } last && (store.Date - last.Date).Duration() < pause) return;
        store.Write(path, new() { ["at"] = Stamp.Of(store.Date) });
        store.EraseExpired(Collections.Own);
        foreach (var document in store.FindExpired(MostAtOnce))
        {
            if (document.Path.StartsWith($"{Collections.User}/", StringComparison.Ordinal)) Leave(store, document);
            else store.Delete(document.Path);
        }
        foreach (var board in store.Find(new(Collections.Board)))
            if (board.Fields.Map("seasonal") is not null) Seasons.Keep(store, board, settings.Zone);
        store.Clean();
    }

    /// <summary>Only an account that nobody ever used goes. The mark may be older than its first use.</summary>
    static void Leave(Store store, Document user)
    {
        if (UserRule.IsUsed(user.Fields)) store.Merge(user.Path, new() { ["ttl"] = Marker.Delete });
        else Accounts.Remove(store, user.Id);
    }
}
