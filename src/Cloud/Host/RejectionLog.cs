namespace Trillium.Cloud;

/// <summary>Logs network addresses from which many requests or connections were rejected within an hour.</summary>
public sealed class RejectionLog(TimeProvider time, Action<string> log)
{
    const int LogThreshold = 50, MaxAddresses = 10_000;

    static readonly TimeSpan window = TimeSpan.FromHours(1);

    readonly Dictionary<string, (DateTimeOffset Since, int Count)> rejections = [];

    /// <param name="address">Empty for clients in this process, whose rejections are not counted.</param>
    /// <param name="account">Empty if the client has not signed in.</param>
    public void Add(string address, string account, string reason)
    {
        if (address.Length == 0) return;
        lock (rejections)
        {
            var (since, count) = rejections.GetValueOrDefault(address);
            if (time.GetUtcNow() - since > window) (since, count) = (time.GetUtcNow(), 0);
            if (rejections.Count == MaxAddresses) rejections.Clear();
            rejections[address] = (since, ++count);
            if (count == LogThreshold)
                log($"Rejected {LogThreshold} requests from {address} within an hour, "
                    + $"the last by {(account.Length > 0 ? account : "a client without an account")}: {reason}");
        }
    }
}
