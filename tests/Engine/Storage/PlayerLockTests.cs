using Trillium.Engine;

namespace Trillium.Tests;

public sealed class PlayerLockTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void A_second_window_only_calls_the_first_until_that_is_closed()
    {
        var data = new DataFolder(folder.Path);
        using (var first = PlayerLock.Take(data)!)
        {
            Assert.False(first.IsCalled());
            Assert.Null(PlayerLock.Take(data, "help"));
            Assert.Equal((true, "help"), (first.IsCalled(), first.CalledFor));
            Assert.False(first.IsCalled());
            using var friend = PlayerLock.Take(new(folder.Path, "friend"));
            Assert.NotNull(friend);
            Assert.Null(PlayerLock.Take(data));
        }
        using var next = PlayerLock.Take(data);
        Assert.False(next!.IsCalled());
    }
}
