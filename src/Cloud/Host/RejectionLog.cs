namespace Trillium.Cloud;

/// <summary>Who is refused again and again stands in the log, once an hour.</summary>
public sealed class Refusals(TimeProvider time, Action<string> log)
{
    const int Many = 50, MostAddresses = 10_000;

    static readonly TimeSpan span = TimeSpan.FromHours(1);

    readonly Dictionary<string, (DateTimeOffset Since, int Count)> all = [];

    /// <param name="address">Where on the network they are; who is in the cloud's own process counts for nothing.</param>
    /// <param name="account">Empty while nobody has signed in.</param>
    public void Add(string address, string account, string reason)
    {
        if (address.Length == 0) return;
        lock (all)
        {
            var (since, count) = all.GetValueOrDefault(address);
            if (time.GetUtcNow() - since > span) (since, count) = (time.GetUtcNow(), 0);
            if (all.Count == MostAddresses) all.Clear();
            all[address] = (since, ++count);
            if (count == Many)
                log($"{address} was refused {Many} times within an hour, at last {(account.Length > 0 ? account : "without an account")}: {reason}");
        }
    }
}
