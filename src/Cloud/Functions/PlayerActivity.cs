namespace Trillium.Cloud;

/// <summary>Records when players were last here. Neighbours keep only active players company.</summary>
static class PlayerActivity
{
    /// <summary>Players who stay for less time may only be passing through, and do not replace neighbours.</summary>
    public static readonly TimeSpan MinStay = TimeSpan.FromDays(3);

    /// <summary>Limits the writes.</summary>
    static readonly TimeSpan precision = TimeSpan.FromHours(1);

    /// <summary>Call this when a player does something.</summary>
    public static void Record(Caller player)
    {
        var account = player.Store.Read(Accounts.GetPath(player.Id));
        var previous = account.Fields.GetTimestamp("seenAt");
        if (!account.Exists || previous?.Time + precision > player.Store.UtcNow) return;
        player.Store.Merge(account.Path, new()
        {
            ["seenAt"] = Marker.Now,
            ["isRegular"] = account.Fields.GetTimestamp("createdAt")?.Time + MinStay < player.Store.UtcNow,
        });
        NeighbourSchedule.AddReturn(player, isFirst: previous is null);
    }

    /// <summary>Earlier versions did not record it. Then the player's last change of the profile or progress counts.</summary>
    public static DateTimeOffset GetLastTime(Store store, string id) => store.Read(Accounts.GetPath(id)).Fields.GetTimestamp("seenAt")?.Time
        ?? DateTimeOffset.UnixEpoch.AddMicroseconds(store.Read(new(Collections.User, id)).Version);

    /// <summary>Whether the player was here in the last days.</summary>
    public static bool IsRecent(Store store, string id) => GetLastTime(store, id) + MinStay > store.UtcNow;

    /// <summary>Whether at least this many players were active in the last days, and created their accounts some days earlier.</summary>
    public static bool HasRegulars(Store store, int count) => store.FindAny(new Query(Collections.Account).Where("isRegular", true)
        .Where("seenAt", Comparison.Greater, Timestamp.From(store.UtcNow - MinStay)), count).Count == count;
}
