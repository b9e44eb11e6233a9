namespace Trillium.Cloud;

/// <summary>Records when players were last active, to find out where neighbours, the simulated players, are needed.</summary>
static class PlayerActivity
{
    /// <summary>How long players count as recently active after they were last seen. Accounts of regular players are older than this, because many
    /// new players never return.</summary>
    public static readonly TimeSpan ActivityPeriod = TimeSpan.FromDays(3);

    /// <summary>Minimum time between two writes for one player.</summary>
    static readonly TimeSpan recordInterval = TimeSpan.FromHours(1);

    /// <summary>Saves the time, at most once an hour, and schedules neighbours to keep the player company, if needed.</summary>
    public static void Record(Caller player)
    {
        var account = player.Store.Read(Accounts.GetPath(player.Id));
        var lastSeen = account.Fields.GetTimestamp("seenAt");
        if (!account.Exists || player.Store.IsRecent(lastSeen, recordInterval)) return;
        player.Store.Merge(account.Path, new()
        {
            ["seenAt"] = player.Store.Now,
            ["isRegular"] = account.Fields.GetTimestamp("createdAt") is { } created && !player.Store.IsRecent(created, ActivityPeriod),
        });
        NeighbourSchedule.FillVacancies(player, isFirstAfterUpgrade: lastSeen is null);
    }

    /// <summary>For players whom only an earlier version has seen, returns the time of the last change of their profile.</summary>
    public static DateTimeOffset GetLastSeen(Store store, string id) => store.Read(Accounts.GetPath(id)).Fields.GetTimestamp("seenAt")?.Time
        ?? DateTimeOffset.UnixEpoch.AddMicroseconds(store.Read(new(Collections.User, id)).Version);

    public static bool WasRecentlyActive(Store store, string id) => GetLastSeen(store, id) + ActivityPeriod > store.UtcNow;

    /// <summary>Whether at least this many regular players were recently active.</summary>
    public static bool HasActiveRegulars(Store store, int minCount) => store.FindAny(new Query(Collections.Account).Where("isRegular", true)
        .Where("seenAt", Comparison.Greater, Timestamp.From(store.UtcNow - ActivityPeriod)), minCount).Count == minCount;
}
