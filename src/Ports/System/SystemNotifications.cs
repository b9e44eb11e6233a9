using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Uses a system timer, because the game's own clock stands still while the game is minimized.</summary>
/// <param name="title">Title of the notifications.</param>
public sealed class SystemNotifications(string title) : INotifications
{
    /// <summary>Timers do not support much longer delays. Later notifications are not shown.</summary>
    static readonly TimeSpan maxDelay = TimeSpan.FromDays(40);

    Timer? timer;

    public void Schedule(TimeSpan delay, string text)
    {
        Cancel();
        if (delay < maxDelay)
            timer = new(_ => DesktopNotification.Show(title, text), null, delay > TimeSpan.Zero ? delay : TimeSpan.Zero, Timeout.InfiniteTimeSpan);
    }

    public void Cancel()
    {
        timer?.Dispose();
        timer = null;
    }
}
