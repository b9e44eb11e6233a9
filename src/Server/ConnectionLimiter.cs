using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Trillium.Server;

/// <summary>How many lines each network address has, so that nobody takes those of all others.</summary>
/// <param name="most">So many for one.</param>
/// <param name="mostOfAll">So many for all together.</param>
sealed class Households(int most, int mostOfAll)
{
    readonly ConcurrentDictionary<string, int> lines = [];
    int all;

    /// <summary>Of the newer addresses each household has many ranges, which all begin alike.</summary>
    public static string NameOf(IPAddress? address)
    {
        if (address is { IsIPv4MappedToIPv6: true }) address = address.MapToIPv4();
        return address is { AddressFamily: AddressFamily.InterNetworkV6 } ? $"{new IPAddress([.. address.GetAddressBytes()[..7], .. new byte[9]])}/56"
            : $"{address}";
    }

    /// <summary>False when there are as many as there may be. Otherwise <see cref="Leave"/> has to follow.</summary>
    /// <param name="name">Empty for one that brings others, and has a limit with all alone.</param>
    public bool Enter(string name)
    {
        var isRoom = Interlocked.Increment(ref all) <= mostOfAll;
        var count = lines.AddOrUpdate(name, 1, (_, count) => count + 1);
        if (isRoom && (count <= most || name.Length == 0)) return true;
        Leave(name);
        return false;
    }

    public void Leave(string name)
    {
        Interlocked.Decrement(ref all);
        if (lines.AddOrUpdate(name, 0, (_, count) => count - 1) == 0) lines.TryRemove(new(name, 0));
    }
}
