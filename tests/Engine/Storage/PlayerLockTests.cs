using Trillium.Engine;

namespace Trillium.Tests;

public sealed class PlayerLockTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Second_window_only_notifies_the_first_while_that_is_open()
    {
        var data = new DataFolder(folder.Path);
        using (var first = PlayerLock.Take(data)!)
        {
            Assert.False(first.IsCalled());
            Assert.Null(PlayerLock.Take(data, "help", patience: 0));
            Assert.Equal((true, "help"), (first.IsCalled(), first.CalledFor));
            Assert.False(first.IsCalled());
            using var friend = PlayerLock.Take(new(folder.Path, "friend"));
            Assert.NotNull(friend);
            Assert.Null(PlayerLock.Take(data, patience: 0));
        }
        using var next = PlayerLock.Take(data);
        Assert.False(next!.IsCalled());
    }

    [Fact]
    public async Task Window_started_while_another_closes_gets_the_lock()
    {
        var data = new DataFolder(folder.Path);
        var closing = PlayerLock.Take(data)!;
        var next = Task.Run(() => PlayerLock.Take(data));
        Assert.True(SpinWait.SpinUntil(() => File.Exists(data.File("call")), 3000));
        closing.Dispose();
        using var taken = await next;
        Assert.False(taken!.IsCalled());
    }

    [Fact]
    public async Task Second_window_stops_waiting_once_the_first_has_answered()
    {
        var data = new DataFolder(folder.Path);
        using var open = PlayerLock.Take(data)!;
        var next = Task.Run(() => PlayerLock.Take(data, patience: 60));
        Assert.True(SpinWait.SpinUntil(open.IsCalled, 3000));
        Assert.Null(await next.WaitAsync(TimeSpan.FromSeconds(3)));
    }

    /// <summary>Two concurrent processes.</summary>
    [Fact]
    public async Task Purpose_of_a_start_is_never_read_partially()
    {
        var data = new DataFolder(folder.Path);
        using var first = PlayerLock.Take(data)!;
        var calls = Task.Run(() =>
        {
            for (var i = 0; i < 500; i++) PlayerLock.Take(data, "help", patience: 0);
        });
        while (!calls.IsCompleted)
        {
            if (first.IsCalled()) Assert.Equal("help", first.CalledFor);
        }
        await calls;
    }
}
