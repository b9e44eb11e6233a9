using System.Net;
using System.Net.Sockets;

namespace Trillium.Server;

/// <summary>Limits the number of connections, in total and from each network. Also limits how many a network opens in a minute, because opening one
/// takes work, and each can begin with a burst of requests.</summary>
sealed class ConnectionLimiter(int maxPerNetwork, int maxTotal)
{
    readonly Lock countLock = new();
    readonly Dictionary<string, int> openCounts = [], openedThisMinute = [];
    int totalCount;
    long currentMinute;

    /// <summary>Returns the address or, for IPv6, its /48 range, because one person can have all of its addresses.</summary>
    public static string GetNetwork(IPAddress? address)
    {
        if (address is { IsIPv4MappedToIPv6: true }) address = address.MapToIPv4();
        return address is { AddressFamily: AddressFamily.InterNetworkV6 }
            ? $"{new IPAddress([.. address.GetAddressBytes()[..6], .. new byte[10]])}/48" : $"{address}";
    }

    /// <summary>Counts a new connection. False if a limit is reached; otherwise call <see cref="Remove"/> when the connection ends.</summary>
    /// <param name="network">Empty if many clients may share the address, such as that of a proxy: then only the total limit applies.</param>
    public bool TryAdd(string network)
    {
        lock (countLock)
        {
            var minute = Environment.TickCount64 / 60_000;
            if (minute != currentMinute) openedThisMinute.Clear();
            currentMinute = minute;
            var (openCount, openedCount) = (openCounts.GetValueOrDefault(network), openedThisMinute.GetValueOrDefault(network));
            if (totalCount >= maxTotal || (network.Length > 0 && (openCount >= maxPerNetwork || openedCount >= 2 * maxPerNetwork))) return false;
            (openCounts[network], openedThisMinute[network]) = (openCount + 1, openedCount + 1);
            totalCount++;
            return true;
        }
    }

    public int GetCount(string network)
    {
        lock (countLock) return openCounts.GetValueOrDefault(network);
    }

    public void Remove(string network)
    {
        lock (countLock)
        {
            totalCount--;
            if (--openCounts[network] == 0) openCounts.Remove(network);
        }
    }
}
