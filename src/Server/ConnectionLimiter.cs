using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Trillium.Server;

/// <summary>Limits the connections of each client network, so that nobody uses up those of all others.</summary>
sealed class ConnectionLimiter(int maxPerNetwork, int maxTotal)
{
    readonly ConcurrentDictionary<string, int> connectionCounts = [];
    int total;

    /// <summary>Groups IPv6 addresses by /56, the largest range that one household usually gets.</summary>
    public static string GetNetwork(IPAddress? address)
    {
        if (address is { IsIPv4MappedToIPv6: true }) address = address.MapToIPv4();
        return address is { AddressFamily: AddressFamily.InterNetworkV6 } ? $"{new IPAddress([.. address.GetAddressBytes()[..7], .. new byte[9]])}/56"
            : $"{address}";
    }

    /// <summary>False if a limit is reached. Otherwise call <see cref="Remove"/> when the connection ends.</summary>
    /// <param name="network">Empty for a proxy, which forwards many clients: only the total limit applies.</param>
    public bool TryAdd(string network)
    {
        var isBelowTotal = Interlocked.Increment(ref total) <= maxTotal;
        var count = connectionCounts.AddOrUpdate(network, 1, (_, count) => count + 1);
        if (isBelowTotal && (count <= maxPerNetwork || network.Length == 0)) return true;
        Remove(network);
        return false;
    }

    public void Remove(string network)
    {
        Interlocked.Decrement(ref total);
        if (connectionCounts.AddOrUpdate(network, 0, (_, count) => count - 1) == 0) connectionCounts.TryRemove(new(network, 0));
    }
}
