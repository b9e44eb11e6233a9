using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Uses a timer of its own, because a minimized game is paused.</summary>
/// <param name="title">Title of the notifications.</param>
public sealed class SystemNotifications(string title) : INotifications
{
    /// <summary>Longer delays are not supported by timers.</summary>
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
