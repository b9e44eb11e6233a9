using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class SystemFileStorageTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly Game game = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void What_is_too_large_is_given_up()
    {
        var source = folder.File("source");
        File.WriteAllBytes(source, new byte[100]);
        foreach (var (largest, isTaken) in new[] { (100, true), (99, false) })
        {
            var fault = Fetch(new() { Largest = largest }, new(source));
            Assert.Equal(isTaken, fault is null);
        }
    }

    [Theory]
    [InlineData("http://192.0.2.1/week.zip")]
    [InlineData("ftp://192.0.2.1/week.zip")]
    [InlineData("file://server/share/week.zip")]
    public void Nothing_comes_over_a_line_on_which_it_could_be_changed(string address) =>
        Assert.Equal("nothing is fetched from such an address", Fetch(new() { Longest = TimeSpan.FromSeconds(1) }, new(address)));

    string? Fetch(SystemFileStorage storage, Uri address)
    {
        (bool IsAnswered, string? Fault) answer = default;
        storage.Download(address, folder.File("copy"), fault => answer = (true, fault));
        Assert.True(SpinWait.SpinUntil(() =>
        {
            game.Step(0);
            return answer.IsAnswered;
        }, 60_000));
        return answer.Fault;
    }
}
