using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Accepts connections up to a limit and closes further ones at once, so that the process can still open files.</summary>
/// <param name="proxy">Address of a proxy, to which the limit for one network does not apply; null if there is none.</param>
sealed class LimitedListenerFactory(ConnectionLimiter limiter, IPAddress? proxy, RejectionLog rejectionLog) : IConnectionListenerFactory
{
    /// <summary>In bytes, for each connection. The server reads no more data while the buffer is full.</summary>
    const int MaxReadBufferSize = 50_000;

    readonly SocketTransportFactory transportFactory =
        new(Options.Create(new SocketTransportOptions { MaxReadBufferSize = MaxReadBufferSize }), NullLoggerFactory.Instance);

    public async ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken cancellationToken) =>
        new Listener(await transportFactory.BindAsync(endpoint, cancellationToken), this);

    /// <summary>Middleware that subtracts a connection from the limiter's count once it has ended.</summary>
    public ConnectionDelegate ReleaseOnClose(ConnectionDelegate next) => async connection =>
    {
        try
        {
            await next(connection);
        }
        finally
        {
            // Close it first. Otherwise, under load, many ended connections would stay open uncounted, and the process could open no more files.
            await connection.DisposeAsync();
            limiter.Remove(GetNetwork(connection));
        }
    };

    bool TryAccept(ConnectionContext connection)
    {
        var network = GetNetwork(connection);
        var isAccepted = limiter.TryAdd(network);
        if (!isAccepted) rejectionLog.CountRejection(network, "", "Too many connections are open");
        return isAccepted;
    }

    /// <summary>Returns the client's network. Empty for loopback addresses and the proxy, to which the limit for one network does not
    /// apply.</summary>
    internal string GetNetwork(ConnectionContext connection) => (connection.RemoteEndPoint as IPEndPoint)?.Address is { } address
        && !IPAddress.IsLoopback(address) && !address.MapToIPv6().Equals(proxy?.MapToIPv6()) ? ConnectionLimiter.GetNetwork(address) : "";

    sealed class Listener(IConnectionListener listener, LimitedListenerFactory factory) : IConnectionListener
    {
        public EndPoint EndPoint => listener.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken cancellationToken)
        {
            while (await listener.AcceptAsync(cancellationToken) is { } connection)
            {
                if (factory.TryAccept(connection)) return connection;
                await connection.DisposeAsync();
            }
            return null;
        }

        public ValueTask UnbindAsync(CancellationToken cancellationToken) => listener.UnbindAsync(cancellationToken);

        public ValueTask DisposeAsync() => listener.DisposeAsync();
    }
}
