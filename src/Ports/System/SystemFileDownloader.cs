using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Downloads files from the web or copies local ones. Aborts a download that is too large or takes too long.</summary>
public sealed class SystemFileDownloader : IFileDownloader
{
    static readonly HttpClient client = new() { Timeout = Timeout.InfiniteTimeSpan };

    public int MaxLength { get; init; } = 32 << 20;
    public TimeSpan MaxDuration { get; init; } = TimeSpan.FromMinutes(2);

    public void Download(Uri address, string path, Action<string?> callback)
    {
        var game = Game.Current;
        Task.Run(async () =>
        {
            var error = await Copy(address, path);
            game.Post(() => callback(error));
        });
    }

    async Task<string?> Copy(Uri address, string path)
    {
        try
        {
            using var timeout = new CancellationTokenSource(MaxDuration);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            await using var source = await Open(address, timeout.Token);
            await using var target = File.Create(path);
            var buffer = new byte[1 << 16];
            while (await source.ReadAsync(buffer, timeout.Token) is > 0 and var count)
            {
                if (target.Length + count > MaxLength) return $"it is larger than {MaxLength} bytes";
                await target.WriteAsync(buffer.AsMemory(0, count), timeout.Token);
            }
            return null;
        }
        catch (Exception error)
        {
            return error.Message;
        }
    }

    /// <summary>On the web only HTTPS is allowed, so that nobody can change the file on the way.</summary>
    static async Task<Stream> Open(Uri address, CancellationToken cancellationToken) => address switch
    {
        { IsFile: true, IsUnc: false } => Directory.Exists(address.LocalPath) ? throw new IOException("this is a folder, not a file")
            : File.OpenRead(address.LocalPath),
        { Scheme: "https" } or { Scheme: "http", IsLoopback: true } => await client.GetStreamAsync(address, cancellationToken),
        _ => throw new NotSupportedException("only HTTPS addresses and local files are allowed"),
    };
}
