namespace Trillium.Ports;

/// <summary>Desktop notifications for players who have minimized the game.</summary>
public interface INotifications
{
    /// <summary>Shows a notification after this time, unless it is cancelled before.</summary>
    void Schedule(TimeSpan delay, string text);

    void Cancel();
}
