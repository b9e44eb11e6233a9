namespace Trillium.Cloud;

/// <summary>Logs networks from which many requests or connections were rejected within an hour.</summary>
public sealed class RejectionLog(TimeProvider time, Action<string> log)
{
    const int LogThreshold = 50, MaxNetworks = 10_000;

    static readonly TimeSpan window = TimeSpan.FromHours(1);

    readonly Dictionary<string, (DateTimeOffset Since, int Count)> rejections = [];

    /// <param name="network">The client's IP address or, for IPv6, its address range. Empty for clients in this process, whose rejections are not
    /// counted.</param>
    /// <param name="account">Empty if the client has not signed in.</param>
    public void Add(string network, string account, string reason)
    {
        if (network.Length == 0) return;
        lock (rejections)
        {
            var (since, count) = rejections.GetValueOrDefault(network);
            if (time.GetUtcNow() - since > window) (since, count) = (time.GetUtcNow(), 0);
            if (rejections.Count == MaxNetworks) rejections.Clear();
            rejections[network] = (since, ++count);
            if (count == LogThreshold)
                log($"Rejected {LogThreshold} requests from {network} within an hour, "
                    + $"the last by {(account.Length > 0 ? account : "a client without an account")}: {reason}");
        }
    }
}
