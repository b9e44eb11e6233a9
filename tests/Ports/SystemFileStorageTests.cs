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
            (bool IsAnswered, string? Fault) answer = default;
            new SystemFileStorage { Largest = largest }.Download(new(source), folder.File("copy"), fault => answer = (true, fault));
            Assert.True(SpinWait.SpinUntil(() =>
            {
                game.Step(0);
                return answer.IsAnswered;
            }, 60_000));
            Assert.Equal(isTaken, answer.Fault is null);
        }
    }
}
