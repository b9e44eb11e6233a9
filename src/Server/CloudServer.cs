using System.Data.Common;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.HttpOverrides;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>The cloud behind an address, with one line for each player.</summary>
public sealed class CloudServer : IAsyncDisposable
{
    /// <summary>More players need more servers.</summary>
    const int MostLines = 20_000;

    readonly CloudHost cloud;
    readonly WebApplication app;
    readonly Letters letters = new();
    readonly Households lines;
    readonly string? name;
    bool isBroken;

    /// <param name="port">0 for any that is free.</param>
    /// <param name="proxy">One on another machine, which is believed about whose line it is.</param>
    public CloudServer(CloudHost cloud, IPAddress listen, int port, X509Certificate2? certificate = null, IPAddress? proxy = null)
    {
        this.cloud = cloud;
        var most = (int)Math.Min(MostLines, MostFiles() / 2);
        lines = new(cloud.Settings.LinesAtOnce, most);
        name = certificate?.GetNameInfo(X509NameType.DnsName, forIssuer: false);
        var builder = WebApplication.CreateSlimBuilder(new WebApplicationOptions
        {
            // It would watch the whole folder that it is started in for new settings, which may be the disk.
            ContentRootPath = AppContext.BaseDirectory, Args = ["--hostBuilder:reloadConfigOnChange=false"],
        });
        builder.Logging.SetMinimumLevel(LogLevel.Warning)
            // Who starts the server is told why it did not.
            .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None)
            .AddSimpleConsole(console => (console.SingleLine, console.TimestampFormat) = (true, "yyyy-MM-dd HH:mm:ss "));
        // Who comes when all lines are taken can still be told so.
        var door = new Door(new(2 * cloud.Settings.LinesAtOnce, most + most / 4), proxy, cloud.Refusals);
        builder.WebHost.ConfigureKestrel(server => server.Listen(listen, port, listening =>
        {
            listening.Use(door.Stay);
            if (certificate is not null) listening.UseHttps(certificate);
        }));
        builder.Services.AddSingleton<IConnectionListenerFactory>(door);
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
        var household = Households.NameOf(context.Connection.RemoteIpAddress);
        if (!lines.Enter(household))
        {
            cloud.Refusals.Add(household, "", "There are too many lines");
            context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
            return;
        }
        try
        {
            // Earlier versions of the game do not know seals. Nothing in what they sign tells for which cloud it is: only an upgrade protects them.
            var isSealed = context.WebSockets.WebSocketRequestedProtocols.Contains(Seal.Protocol);
            using var socket = await context.WebSockets.AcceptWebSocketAsync(isSealed ? Seal.Protocol : null);
            using var seal = isSealed ? await Seal.Agree(socket, isCloud: true, app.Lifetime.ApplicationStopping) : null;
            if (isSealed && seal is null) return;
            var player = new Player(socket, seal, letters, cloud.Settings.RequestsASecond);
            await player.Serve(cloud, household, app.Lifetime.ApplicationStopping);
        }
        finally
        {
            lines.Leave(household);
        }
    }

    /// <summary>How many the system allows. A program that wants more comes to its end, and each line is one.</summary>
    static long MostFiles() => OperatingSystem.IsLinux()
        && File.ReadLines("/proc/self/limits").First(line => line.StartsWith("Max open files", StringComparison.Ordinal))
            .Split(' ', StringSplitOptions.RemoveEmptyEntries) is [_, _, _, var most, ..] && long.TryParse(most, out var files)
        ? files : int.MaxValue;

    /// <summary>Under which others find this machine: its address on the network that leads elsewhere.</summary>
    static string OwnAddress() => NetworkInterface.GetAllNetworkInterfaces()
        .Select(network => network.GetIPProperties())
        .Where(network => network.GatewayAddresses.Count > 0)
        .SelectMany(network => network.UnicastAddresses)
        .FirstOrDefault(own => own.Address.AddressFamily == AddressFamily.InterNetwork)?.Address.ToString() ?? Dns.GetHostName();
}
