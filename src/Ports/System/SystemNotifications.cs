using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Compares the time every minute: the game's own clock stands still while the game is minimized, and a system timer while the computer
/// sleeps.</summary>
/// <param name="title">Title of the notifications.</param>
public sealed class SystemNotifications(string title) : INotifications
{
    static readonly TimeSpan checkInterval = TimeSpan.FromMinutes(1);

    readonly TimeProvider time = Game.Current.Time;
    Timer? timer;

    public void Schedule(TimeSpan delay, string text)
    {
        Cancel();
        var start = time.GetTimestamp();
        timer = new(self =>
        {
            if (time.GetElapsedTime(start) < delay) return;
            ((Timer)self!).Dispose();
            DesktopNotification.Show(title, text);
        });
        timer.Change(TimeSpan.Zero, checkInterval);
    }

    public void Cancel()
    {
        timer?.Dispose();
        timer = null;
    }
}
