using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Where connections come in. One too many is closed before the next is taken: a program that holds more than the system allows comes to
/// its end.</summary>
/// <param name="proxy">It brings many, and tells whose they are.</param>
sealed class Door(Households guests, IPAddress? proxy, Refusals refusals) : IConnectionListenerFactory
{
    /// <summary>In bytes, of one line. What players send faster than it is read waits on the network, not here.</summary>
    const int LargestInput = 50_000;

    readonly SocketTransportFactory sockets =
        new(Options.Create(new SocketTransportOptions { MaxReadBufferSize = LargestInput }), NullLoggerFactory.Instance);

    public async ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken stop) =>
        new Listener(await sockets.BindAsync(endpoint, stop), this);

    /// <summary>Whoever was let in counts until they have gone.</summary>
    public ConnectionDelegate Stay(ConnectionDelegate next) => async connection =>
    {
        try
        {
            await next(connection);
        }
        finally
        {
            guests.Leave(HouseholdOf(connection));
        }
    };

    bool MayEnter(ConnectionContext connection)
    {
        var household = HouseholdOf(connection);
        var isLetIn = guests.Enter(household);
        if (!isLetIn) refusals.Add(household, "", "There are too many connections");
        return isLetIn;
    }

    string HouseholdOf(ConnectionContext connection) => (connection.RemoteEndPoint as IPEndPoint)?.Address is { } address
        && !IPAddress.IsLoopback(address) && Households.NameOf(address) is var name && name != Households.NameOf(proxy) ? name : "";

    sealed class Listener(IConnectionListener listener, Door door) : IConnectionListener
    {
        public EndPoint EndPoint => listener.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken stop)
        {
            while (await listener.AcceptAsync(stop) is { } connection)
            {
                if (door.MayEnter(connection)) return connection;
                await connection.DisposeAsync();
            }
            return null;
        }

        public ValueTask UnbindAsync(CancellationToken stop) => listener.UnbindAsync(stop);

        public ValueTask DisposeAsync() => listener.DisposeAsync();
    }
}
