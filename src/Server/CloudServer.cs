using System.Net;
using System.Security.Cryptography.X509Certificates;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>The cloud behind an address, with one line for each player.</summary>
public sealed class CloudServer : IAsyncDisposable
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(5), look = TimeSpan.FromSeconds(0.02);

    readonly CloudHost cloud;
    readonly WebApplication app;
    readonly Letters letters = new();

    /// <param name="port">0 for any that is free.</param>
    public CloudServer(CloudHost cloud, IPAddress listen, int port, X509Certificate2? certificate = null)
    {
        this.cloud = cloud;
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.SetMinimumLevel(LogLevel.Warning);
        builder.WebHost.ConfigureKestrel(server => server.Listen(listen, port, listening =>
        {
            if (certificate is not null) listening.UseHttps(certificate);
        }));
        app = builder.Build();
        app.UseWebSockets(new() { KeepAliveInterval = TimeSpan.FromSeconds(15), KeepAliveTimeout = TimeSpan.FromSeconds(30) });
        app.MapGet("/health", () => cloud.IsOpen ? Results.Text("fine") : Results.StatusCode(StatusCodes.Status503ServiceUnavailable));
        app.Map("/line", Serve);
    }

    /// <summary>Known once it has started.</summary>
    public string Address => app.Urls.First();

    /// <summary>Ready for players as soon as its database is.</summary>
    public async Task Start()
    {
        cloud.Start();
        for (var left = patience; left > TimeSpan.Zero && !cloud.IsOpen; left -= look) await Task.Delay(look);
        await app.StartAsync();
    }

    /// <summary>Until somebody tells the program to stop.</summary>
    public Task Run() => app.WaitForShutdownAsync();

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
        await new Player(socket, letters, cloud.Settings.RequestsASecond).Serve(cloud, app.Lifetime.ApplicationStopping);
    }
}
