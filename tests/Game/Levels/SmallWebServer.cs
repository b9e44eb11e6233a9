using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Trillium.Tests;

/// <summary>A local web server that can also send incomplete and invalid responses.</summary>
sealed class SmallWebServer : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);

    public SmallWebServer()
    {
        listener.Start();
        Task.Run(Serve);
    }

    public string Address => $"http://{listener.LocalEndpoint}";

    /// <summary>Writes the body of each response. The connection is closed afterwards.</summary>
    public Func<Stream, Task> Body { get; set; } = _ => Task.CompletedTask;

    public string Status { get; set; } = "200 OK";

    /// <summary>The value of the Content-Length header. Null omits the header.</summary>
    public int? ContentLength { get; set; }

    public int RequestCount { get; private set; }

    public void Dispose() => listener.Dispose();

    async Task Serve()
    {
        while (true)
        {
            using var client = await listener.AcceptTcpClientAsync();
            RequestCount++;
            await using var stream = client.GetStream();
            try
            {
                await stream.ReadAtLeastAsync(new byte[4096], 1);
                var lengthHeader = ContentLength is { } value ? $"Content-Length: {value}\r\n" : "";
                await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {Status}\r\n{lengthHeader}Connection: close\r\n\r\n"));
                await Body(stream);
            }
            catch (IOException)
            {
                // The client has closed the connection.
            }
        }
    }
}
