using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Trillium.Server;

/// <summary>Limits the number of connections, in total and from each network. Also limits how many a network opens in a minute, because opening one
/// takes work, and each can begin with a burst of requests.</summary>
sealed class ConnectionLimiter(int maxPerNetwork, int maxTotal)
{
    readonly ConcurrentDictionary<string, int> connectionCounts = [], countsOfMinute = [];
    int totalCount;
    long currentMinute;

    /// <summary>Returns the address or, for IPv6, its /56 range, because one household can use many IPv6 addresses.</summary>
    public static string GetNetwork(IPAddress? address)
    {
        if (address is { IsIPv4MappedToIPv6: true }) address = address.MapToIPv4();
        return address is { AddressFamily: AddressFamily.InterNetworkV6 } ? $"{new IPAddress([.. address.GetAddressBytes()[..7], .. new byte[9]])}/56"
            : $"{address}";
    }

    /// <summary>Counts a new connection. False if a limit is reached; otherwise call <see cref="Remove"/> when the connection ends.</summary>
    /// <param name="network">Empty if many clients may share the address, such as that of a proxy: then only the total limit applies.</param>
    public bool TryAdd(string network)
    {
        var isWithinTotalLimit = Interlocked.Increment(ref totalCount) <= maxTotal;
        var count = connectionCounts.AddOrUpdate(network, 1, (_, count) => count + 1);
        if (isWithinTotalLimit && (network.Length == 0 || (count <= maxPerNetwork && CountOpened(network) <= 2 * maxPerNetwork))) return true;
        Remove(network);
        return false;
    }

    public int GetCount(string network) => connectionCounts.GetValueOrDefault(network);

    public void Remove(string network)
    {
        Interlocked.Decrement(ref totalCount);
        if (connectionCounts.AddOrUpdate(network, 0, (_, count) => count - 1) == 0) connectionCounts.TryRemove(new(network, 0));
    }

    /// <summary>Counts a connection, and returns how many the network has opened in this minute.</summary>
    int CountOpened(string network)
    {
        var minute = Environment.TickCount64 / 60_000;
        if (Interlocked.Exchange(ref currentMinute, minute) != minute) countsOfMinute.Clear();
        return countsOfMinute.AddOrUpdate(network, 1, (_, count) => count + 1);
    }
}
