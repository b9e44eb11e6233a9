using System.Data.Common;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.HttpOverrides;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>The cloud behind an address, with one line for each player.</summary>
public sealed class CloudServer : IAsyncDisposable
{
    /// <summary>In bytes, of one line.</summary>
    const int LargestInput = 50_000;

    readonly CloudHost cloud;
    readonly WebApplication app;
    readonly Letters letters = new();
    readonly string? name;
    bool isBroken;

    /// <param name="port">0 for any that is free.</param>
    /// <param name="proxy">One on another machine, which is believed about whose line it is.</param>
    public CloudServer(CloudHost cloud, IPAddress listen, int port, X509Certificate2? certificate = null, IPAddress? proxy = null)
    {
        this.cloud = cloud;
        name = certificate?.GetNameInfo(X509NameType.DnsName, forIssuer: false);
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.SetMinimumLevel(LogLevel.Warning)
            // Who starts the server is told why it did not.
            .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None)
            .AddSimpleConsole(console => (console.SingleLine, console.TimestampFormat) = (true, "yyyy-MM-dd HH:mm:ss "));
        builder.WebHost.ConfigureKestrel(server => server.Listen(listen, port, listening =>
        {
            if (certificate is not null) listening.UseHttps(certificate);
        }));
        // What players send faster than it is read waits on the network, not here.
        builder.WebHost.UseSockets(line => line.MaxReadBufferSize = LargestInput);
        app = builder.Build();
        // A proxy on the same machine tells whose line it is.
        var headers = new ForwardedHeadersOptions { ForwardedHeaders = ForwardedHeaders.XForwardedFor };
        if (proxy is not null) headers.KnownProxies.Add(proxy);
        app.UseForwardedHeaders(headers);
        app.UseWebSockets(new() { KeepAliveInterval = TimeSpan.FromSeconds(15), KeepAliveTimeout = TimeSpan.FromSeconds(30) });
        app.MapGet("/health",
            async () => await cloud.CanWrite() ? Results.Text("fine") : Results.StatusCode(StatusCodes.Status503ServiceUnavailable));
        app.Map("/line", Serve);
        cloud.Broken += () =>
        {
            isBroken = true;
            app.Lifetime.StopApplication();
        };
    }

    /// <summary>As players type it. Known once it has started.</summary>
    public string Address
    {
        get
        {
            var address = new UriBuilder(app.Urls.First());
            if (address.Host is "0.0.0.0" or "[::]") address.Host = Uri.CheckHostName(name) == UriHostNameType.Dns ? name! : OwnAddress();
            return address.Uri.GetLeftPart(UriPartial.Authority);
        }
    }

    /// <summary>Throws a <see cref="StartFault"/> when the database cannot be opened or the address not be used.</summary>
    public async Task Start()
    {
        try
        {
            cloud.Open();
        }
        catch (Exception error) when (error is DbException or IOException or UnauthorizedAccessException)
        {
            throw new StartFault($"The database cannot be opened: {error.Message}");
        }
        cloud.Start();
        try
        {
            await app.StartAsync();
        }
        catch (Exception error) when (error is SocketException or IOException)
        {
            throw new StartFault($"Nobody can be heard there: {error.Message}");
        }
    }

    /// <summary>Until somebody tells the program to stop; false when it could not go on.</summary>
    public async Task<bool> Run()
    {
        await app.WaitForShutdownAsync();
        return !isBroken;
    }

    /// <summary>What players have sent is still done.</summary>
    public async ValueTask DisposeAsync()
    {
        await app.StopAsync();
        await app.DisposeAsync();
        cloud.Dispose();
    }

    async Task Serve(HttpContext context)
    {
        if (!context.WebSockets.IsWebSocketRequest)
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        var player = new Player(socket, letters, cloud.Settings.RequestsASecond);
        await player.Serve(cloud, HouseholdOf(context.Connection.RemoteIpAddress), app.Lifetime.ApplicationStopping);
    }

    /// <summary>Of the newer addresses each household has a whole range, which begins alike.</summary>
    static string HouseholdOf(IPAddress? address)
    {
        if (address is { IsIPv4MappedToIPv6: true }) address = address.MapToIPv4();
        return address is { AddressFamily: AddressFamily.InterNetworkV6 } ? Convert.ToHexString(address.GetAddressBytes().AsSpan(0, 8))
            : $"{address}";
    }

    /// <summary>Under which others find this machine: its address on the network that leads elsewhere.</summary>
    static string OwnAddress() => NetworkInterface.GetAllNetworkInterfaces()
        .Select(network => network.GetIPProperties())
        .Where(network => network.GatewayAddresses.Count > 0)
        .SelectMany(network => network.UnicastAddresses)
        .FirstOrDefault(own => own.Address.AddressFamily == AddressFamily.InterNetwork)?.Address.ToString() ?? Dns.GetHostName();
}
