using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Files on the web and on this computer. A server that sends too much, or too slowly, is given up.</summary>
public sealed class SystemFileStorage : IFileStorage
{
    static readonly HttpClient client = new() { Timeout = Timeout.InfiniteTimeSpan };

    public int Largest { get; init; } = 32 << 20;
    public TimeSpan Longest { get; init; } = TimeSpan.FromMinutes(2);

    public void Download(Uri address, string path, Action<string?> answer)
    {
        var game = Game.Current;
        Task.Run(async () =>
        {
            var fault = await Copy(address, path);
            game.Post(() => answer(fault));
        });
    }

    async Task<string?> Copy(Uri address, string path)
    {
        try
        {
            using var end = new CancellationTokenSource(Longest);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            await using var source = await Open(address, end.Token);
            await using var target = File.Create(path);
            var buffer = new byte[1 << 16];
            while (await source.ReadAsync(buffer, end.Token) is > 0 and var count)
            {
                if (target.Length + count > Largest) return $"it is larger than {Largest} bytes";
                await target.WriteAsync(buffer.AsMemory(0, count), end.Token);
            }
            return null;
        }
        catch (Exception error)
        {
            return error.Message;
        }
    }

    /// <summary>Nobody on the way may change it: all but this computer itself is only asked over a safe connection.</summary>
    static async Task<Stream> Open(Uri address, CancellationToken end) => address switch
    {
        { IsFile: true, IsUnc: false } => File.OpenRead(address.LocalPath),
        { Scheme: "https" } or { Scheme: "http", IsLoopback: true } => await client.GetStreamAsync(address, end),
        _ => throw new NotSupportedException("nothing is fetched from such an address"),
    };
}
