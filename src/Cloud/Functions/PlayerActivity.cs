namespace Trillium.Cloud;

/// <summary>Records when players were last active. This decides where neighbours, the simulated players, are needed.</summary>
static class PlayerActivity
{
    /// <summary>Players count as recently active for this time after their last request. With a younger account they do not count as regular players,
    /// because many never return.</summary>
    public static readonly TimeSpan ActivityPeriod = TimeSpan.FromDays(3);

    /// <summary>Minimum time between two writes for one player.</summary>
    static readonly TimeSpan recordInterval = TimeSpan.FromHours(1);

    /// <summary>Call this for each request that changes something. At most once an hour, saves the time and schedules neighbours to keep the player
    /// company.</summary>
    public static void Record(Caller player)
    {
        var account = player.Store.Read(Accounts.GetPath(player.Id));
        var lastSeen = account.Fields.GetTimestamp("seenAt");
        if (!account.Exists || lastSeen?.Time + recordInterval > player.Store.UtcNow) return;
        player.Store.Merge(account.Path, new()
        {
            ["seenAt"] = Marker.Now,
            ["isRegular"] = account.Fields.GetTimestamp("createdAt")?.Time + ActivityPeriod < player.Store.UtcNow,
        });
        NeighbourSchedule.FillVacancies(player, isFirstAfterUpgrade: lastSeen is null);
    }

    /// <summary>Returns when the player was last active. If an earlier version has not recorded that, returns when the player's profile was last
    /// written.</summary>
    public static DateTimeOffset GetLastSeen(Store store, string id) => store.Read(Accounts.GetPath(id)).Fields.GetTimestamp("seenAt")?.Time
        ?? DateTimeOffset.UnixEpoch.AddMicroseconds(store.Read(new(Collections.User, id)).Version);

    /// <summary>Whether the player was active within the last three days.</summary>
    public static bool WasRecentlyActive(Store store, string id) => GetLastSeen(store, id) + ActivityPeriod > store.UtcNow;

    /// <summary>Whether there are at least this many regular players: active within the last three days, with accounts that were more than three days
    /// old by then.</summary>
    public static bool HasRegulars(Store store, int count) => store.FindAny(new Query(Collections.Account).Where("isRegular", true)
        .Where("seenAt", Comparison.Greater, Timestamp.From(store.UtcNow - ActivityPeriod)), count).Count == count;
}
