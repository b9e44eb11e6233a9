using Trillium.Engine;

namespace Trillium.Tests;

public sealed class PlayerLockTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Second_window_gets_no_lock_but_notifies_the_open_one()
    {
        var data = new DataFolder(folder.Path);
        using (var firstLock = PlayerLock.TryAcquire(data)!)
        {
            Assert.False(firstLock.TakeActivationRequest());
            Assert.Null(PlayerLock.TryAcquire(data, "help", timeout: 0));
            Assert.Equal((true, "help"), (firstLock.TakeActivationRequest(), firstLock.ActivationPurpose));
            Assert.False(firstLock.TakeActivationRequest());
            using var lockOfOtherPlayer = PlayerLock.TryAcquire(new(folder.Path, "friend"));
            Assert.NotNull(lockOfOtherPlayer);
            Assert.Null(PlayerLock.TryAcquire(data, timeout: 0));
        }
        using var nextLock = PlayerLock.TryAcquire(data);
        Assert.False(nextLock!.TakeActivationRequest());
    }

    [Fact]
    public async Task Window_started_while_another_closes_gets_the_lock()
    {
        var data = new DataFolder(folder.Path);
        var closingLock = PlayerLock.TryAcquire(data)!;
        var acquireTask = Task.Run(() => PlayerLock.TryAcquire(data, timeout: 60));
        Assert.True(SpinWait.SpinUntil(() => File.Exists(data.GetPath("call")), 30_000));
        closingLock.Dispose();
        using var acquiredLock = await acquireTask;
        Assert.False(acquiredLock!.TakeActivationRequest());
    }

    [Fact]
    public async Task Second_window_stops_waiting_once_the_first_has_answered()
    {
        var data = new DataFolder(folder.Path);
        using var firstLock = PlayerLock.TryAcquire(data)!;
        var acquireTask = Task.Run(() => PlayerLock.TryAcquire(data, timeout: 60));
        Assert.True(SpinWait.SpinUntil(firstLock.TakeActivationRequest, 30_000));
        Assert.Null(await acquireTask.WaitAsync(TimeSpan.FromSeconds(30)));
    }

    /// <summary>Simulates further starts of the game. Each writes what the first window should open, while that window may be reading it.</summary>
    [Fact]
    public async Task Purpose_of_a_start_is_never_read_partially()
    {
        var data = new DataFolder(folder.Path);
        using var firstLock = PlayerLock.TryAcquire(data)!;
        var otherWindows = Task.Run(() =>
        {
            for (var i = 0; i < 500; i++) PlayerLock.TryAcquire(data, "help", timeout: 0);
        });
        while (!otherWindows.IsCompleted)
        {
            if (firstLock.TakeActivationRequest()) Assert.Equal("help", firstLock.ActivationPurpose);
        }
        await otherWindows;
    }
}
