using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class SystemFileDownloaderTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly Game game = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Oversized_file_is_rejected()
    {
        var source = folder.GetPath("source");
        File.WriteAllBytes(source, new byte[100]);
        foreach (var (maxSize, isAccepted) in new[] { (100, true), (99, false) })
        {
            var error = Fetch(new() { MaxLength = maxSize }, new(source));
            Assert.Equal(isAccepted, error is null);
        }
    }

    [Theory]
    [InlineData("http://192.0.2.1/week.zip")]
    [InlineData("ftp://192.0.2.1/week.zip")]
    [InlineData("file://server/share/week.zip")]
    public void Files_are_not_downloaded_over_insecure_connections(string address) =>
        Assert.Equal("only HTTPS addresses and local files are allowed", Fetch(new() { MaxDuration = TimeSpan.FromSeconds(1) }, new(address)));

    string? Fetch(SystemFileDownloader downloader, Uri address)
    {
        (bool IsAnswered, string? Error) answer = default;
        downloader.Download(address, folder.GetPath("copy"), error => answer = (true, error));
        Assert.True(SpinWait.SpinUntil(() =>
        {
            game.Step(0);
            return answer.IsAnswered;
        }, 60_000));
        return answer.Error;
    }
}
