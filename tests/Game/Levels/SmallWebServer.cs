using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Trillium.Tests;

/// <summary>A web server on this machine that sends whatever it is told, well or badly.</summary>
sealed class SmallWebServer : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);

    public SmallWebServer()
    {
        listener.Start();
        Task.Run(Serve);
    }

    public string Address => $"http://{listener.LocalEndpoint}";

    /// <summary>What is sent after the header; the connection closes when it is done.</summary>
    public Func<Stream, Task> Body { get; set; } = _ => Task.CompletedTask;

    public string Status { get; set; } = "200 OK";

    /// <summary>What the header promises; nothing when not set.</summary>
    public int? Length { get; set; }

    public int Asked { get; private set; }

    public void Dispose() => listener.Dispose();

    async Task Serve()
    {
        while (true)
        {
            using var caller = await listener.AcceptTcpClientAsync();
            Asked++;
            await using var line = caller.GetStream();
            try
            {
                await line.ReadAtLeastAsync(new byte[4096], 1);
                var length = Length is { } promised ? $"Content-Length: {promised}\r\n" : "";
                await line.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {Status}\r\n{length}Connection: close\r\n\r\n"));
                await Body(line);
            }
            catch (IOException)
            {
                // The caller has had enough.
            }
        }
    }
}
