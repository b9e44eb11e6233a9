namespace Trillium.Cloud;

/// <summary>Rate limiting for new accounts: a maximum number per hour from one IP address or, for IPv6, one address range.</summary>
static class SignUpLimit
{
    static readonly TimeSpan window = TimeSpan.FromHours(1);

    /// <summary>Counts a new account. Throws if the limit is reached.</summary>
    public static void Enforce(Caller caller)
    {
        if (caller.NetworkAddress.Length == 0) return;
        var path = new DocumentPath(Collections.RecentActions, DeviceKey.Hash(caller.NetworkAddress));
        var counter = caller.Store.Read(path).Fields;
        var isRunning = caller.Store.IsRecent(counter.GetTimestamp("since"), window);
        var count = isRunning ? counter.GetLong("accounts") : 0;
        if (count >= caller.Settings.MaxHourlyAccountsPerNetwork)
            throw new RequestRejectedException("Too many players have begun there within an hour");
        caller.Store.Write(path, new()
        {
            ["accounts"] = count + 1,
            ["since"] = isRunning ? counter["since"] : caller.Store.Now,
            ["ttl"] = Timestamp.From(caller.Store.UtcNow + window),
        });
    }
}
