using System.Net;
using System.Net.NetworkInformation;
using System.Net.Security;
using System.Net.Sockets;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.HttpOverrides;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Https;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Serves the cloud over WebSockets.</summary>
public sealed class CloudServer : IAsyncDisposable
{
    /// <summary>Maximum number of players on one server. For more, run several servers with one database.</summary>
    const int MaxPlayers = 20_000;

    /// <summary>The part of the connections allowed for a network that can send at the full rate at the same time.</summary>
    const double FullSpeedShare = 1 / 30.0;

    /// <summary>Maximum time that stopping waits for clients, such as one that has sent half a request.</summary>
    static readonly TimeSpan closeTimeout = TimeSpan.FromSeconds(1);

    readonly CloudHost cloud;
    readonly WebApplication app;
    readonly SharedConnectionState sharedState = new();
    readonly ConnectionLimiter playerLimiter;
    readonly ServerCertificate? certificate;
    bool isDatabaseDamaged;

    /// <param name="port">0 for any free port.</param>
    /// <param name="proxy">A proxy on another machine, which is trusted to report the network addresses of its clients.</param>
    public CloudServer(CloudHost cloud, IPAddress listenAddress, int port, ServerCertificate? certificate = null, IPAddress? proxy = null)
    {
        (this.cloud, this.certificate) = (cloud, certificate);
        var playerLimit = (int)Math.Min(MaxPlayers, GetMaxOpenFiles() / 2);
        playerLimiter = new(cloud.Settings.MaxConnectionsPerNetwork, playerLimit);
        var builder = WebApplication.CreateSlimBuilder(new WebApplicationOptions
        {
            // By default, the web host would watch the whole working directory for changed settings.
            ContentRootPath = AppContext.BaseDirectory, Args = ["--hostBuilder:reloadConfigOnChange=false"],
        });
        builder.Logging.SetMinimumLevel(LogLevel.Warning)
            // Do not log errors during the start: the method Start reports them in its exceptions.
            .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None)
            .AddSimpleConsole(console => (console.SingleLine, console.TimestampFormat) = (true, "yyyy-MM-dd HH:mm:ss "));
        // Accept some connections beyond the limit for players, so that the clients get an error response.
        var listenerFactory =
            new LimitedListenerFactory(new(2 * cloud.Settings.MaxConnectionsPerNetwork, playerLimit + playerLimit / 4), proxy, cloud.RejectionLog);
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.Listen(listenAddress, port, listenOptions =>
        {
            // With HTTP/2, one connection could send hundreds of requests at once.
            listenOptions.Protocols = HttpProtocols.Http1;
            listenOptions.Use(listenerFactory.ReleaseOnClose);
            if (certificate is null) return;
            listenOptions.UseHttps(new TlsHandshakeCallbackOptions
            {
                OnConnection = _ => ValueTask.FromResult(
                    new SslServerAuthenticationOptions { ServerCertificateContext = certificate.GetCurrent(cloud.Log) }),
            });
        }));
        builder.Services.AddSingleton<IConnectionListenerFactory>(listenerFactory);
        builder.Services.Configure<HostOptions>(host => host.ShutdownTimeout = closeTimeout);
        app = builder.Build();
        // Proxies on loopback addresses are always trusted to report the network addresses of their clients.
        var forwardedHeaders = new ForwardedHeadersOptions { ForwardedHeaders = ForwardedHeaders.XForwardedFor };
        if (proxy is not null) forwardedHeaders.KnownProxies.Add(proxy);
        app.UseForwardedHeaders(forwardedHeaders);
        app.Use((context, next) =>
        {
            // Answer only one request on each connection: somebody could send thousands at once.
            context.Response.Headers.Connection = "close";
            if (context.Features.Get<IHttpUpgradeFeature>() is { } upgrade)
                context.Features.Set<IHttpUpgradeFeature>(
                    new ThrottledUpgrade(upgrade, CreateRateLimiter(ConnectionLimiter.GetNetwork(context.Connection.RemoteIpAddress))));
            return next(context);
        });
        app.UseWebSockets(new() { KeepAliveInterval = TimeSpan.FromSeconds(15), KeepAliveTimeout = TimeSpan.FromSeconds(30) });
        app.MapMethods("/health", [HttpMethods.Get, HttpMethods.Head],
            async () => await cloud.CheckWritable() ? Results.Text("fine") : Results.StatusCode(StatusCodes.Status503ServiceUnavailable));
        app.Map("/line", HandleConnection);
        cloud.DatabaseDamaged += () =>
        {
            isDatabaseDamaged = true;
            app.Lifetime.StopApplication();
        };
    }

    /// <summary>The URL that players enter, unless they connect through a proxy. Available after <see cref="Start"/>.</summary>
    public string Address
    {
        get
        {
            var address = new UriBuilder(app.Urls.First());
            if (certificate?.DnsName is { } name && Uri.CheckHostName(name) == UriHostNameType.Dns) address.Host = name;
            else if (address.Host is "0.0.0.0" or "[::]") address.Host = GetNetworkAddress(allowsIPv6: address.Host == "[::]");
            return address.Uri.GetLeftPart(UriPartial.Authority);
        }
    }

    /// <summary>Throws a <see cref="StartupException"/> if the server cannot listen on its address.</summary>
    public async Task Start()
    {
        cloud.Open();
        try
        {
            await app.StartAsync();
        }
        catch (Exception error) when (error is SocketException or IOException)
        {
            throw new StartupException($"Cannot listen on this address, choose another with --listen or --port: {error.Message}");
        }
        cloud.Start();
        // Log an expired certificate now and not only when the first player connects.
        certificate?.GetCurrent(cloud.Log);
    }

    /// <summary>Waits until the server stops. Returns false if it stopped because its database is damaged.</summary>
    /// <param name="stopToken">Stops the server.</param>
    public async Task<bool> WaitForShutdown(CancellationToken stopToken)
    {
        await app.WaitForShutdownAsync(stopToken);
        return !isDatabaseDamaged;
    }

    /// <summary>Requests received so far are still processed, but only for a limited time.</summary>
    public async ValueTask DisposeAsync()
    {
        await app.StopAsync();
        await app.DisposeAsync();
        cloud.Dispose();
    }

    async Task HandleConnection(HttpContext context)
    {
        if (!context.WebSockets.IsWebSocketRequest)
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }
        var network = ConnectionLimiter.GetNetwork(context.Connection.RemoteIpAddress);
        if (!playerLimiter.TryAdd(network))
        {
            cloud.RejectionLog.CountRejection(network, "", "Too many players are connected");
            context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
            return;
        }
        try
        {
            // Accept earlier versions of the game, which do not encrypt. The risk: a malicious server to which such a game connects could pass on
            // this server's challenge, and sign in here with the game's signature.
            var isEncrypted = context.WebSockets.WebSocketRequestedProtocols.Contains(SecureChannel.Protocol);
            using var socket = await context.WebSockets.AcceptWebSocketAsync(isEncrypted ? SecureChannel.Protocol : null);
            using var channel = isEncrypted ? await SecureChannel.Establish(socket, isServer: true, app.Lifetime.ApplicationStopping) : null;
            if (isEncrypted && channel is null) return;
            var connection = new ClientConnection(socket, network, channel, sharedState, CreateRateLimiter(network));
            await connection.Serve(cloud, app.Lifetime.ApplicationStopping);
        }
        finally
        {
            playerLimiter.Remove(network);
        }
    }

    /// <summary>Limits one connection from this network. Many connections share what a few may send. But each can begin with a burst that is enough for
    /// the start of the game, so that a school class can start it at the same time.</summary>
    RateLimiter CreateRateLimiter(string network)
    {
        var maxRequestsPerSecond = cloud.Settings.MaxRequestsPerSecond;
        return new(minBurst: maxRequestsPerSecond, () => maxRequestsPerSecond
            * Math.Min(1, FullSpeedShare * cloud.Settings.MaxConnectionsPerNetwork / playerLimiter.GetCount(network)));
    }

    /// <summary>Returns how many files, including connections, the process may have open. A very high number if unknown.</summary>
    static long GetMaxOpenFiles() => OperatingSystem.IsLinux()
        && File.ReadLines("/proc/self/limits").First(line => line.StartsWith("Max open files", StringComparison.Ordinal))
            .Split(' ', StringSplitOptions.RemoveEmptyEntries) is [_, _, _, var limit, ..] && long.TryParse(limit, out var maxFiles)
        ? maxFiles : int.MaxValue;

    /// <summary>Returns this machine's address on a network with a gateway, where other machines can reach it, preferably an IPv4 address; otherwise its
    /// host name.</summary>
    static string GetNetworkAddress(bool allowsIPv6)
    {
        var addresses = NetworkInterface.GetAllNetworkInterfaces()
            .Select(adapter => adapter.GetIPProperties())
            .Where(adapter => adapter.GatewayAddresses.Count > 0)
            .SelectMany(adapter => adapter.UnicastAddresses, (_, unicast) => unicast.Address).ToList();
        return (addresses.Find(address => address.AddressFamily == AddressFamily.InterNetwork)
            ?? (allowsIPv6 ? addresses.Find(address => address.AddressFamily == AddressFamily.InterNetworkV6 && !address.IsIPv6LinkLocal) : null))
            ?.ToString() ?? Dns.GetHostName();
    }
}
