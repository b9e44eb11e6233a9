namespace Trillium.Cloud;

/// <summary>Logs networks from which many requests or connections were rejected within an hour.</summary>
public sealed class RejectionLog(TimeProvider time, Action<string> log)
{
    const int LogThreshold = 50, MaxNetworks = 10_000;

    static readonly TimeSpan window = TimeSpan.FromHours(1);

    readonly Dictionary<string, (DateTimeOffset Since, int Count)> rejectionsByNetwork = [];

    /// <param name="network">The client's IP address or, for IPv6, its address range. If it is empty, the rejection is not counted.</param>
    /// <param name="accountId">Empty if the client has not signed in.</param>
    public void CountRejection(string network, string accountId, string reason)
    {
        if (network.Length == 0) return;
        lock (rejectionsByNetwork)
        {
            var (since, count) = rejectionsByNetwork.GetValueOrDefault(network);
            if (time.GetUtcNow() - since > window) (since, count) = (time.GetUtcNow(), 0);
            if (rejectionsByNetwork.Count == MaxNetworks) rejectionsByNetwork.Clear();
            rejectionsByNetwork[network] = (since, ++count);
            if (count == LogThreshold)
                log($"Rejected {LogThreshold} requests from {network} within an hour, "
                    + $"the last by {(accountId.Length > 0 ? accountId : "a client without an account")}: {reason}");
        }
    }
}
