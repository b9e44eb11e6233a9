namespace Trillium.Ports;

/// <summary>Desktop notifications for players who have minimized the game.</summary>
public interface INotifications
{
    /// <summary>Shows a notification after this time. Replaces the one scheduled before, if it has not been shown yet.</summary>
    void Schedule(TimeSpan delay, string text);

    void Cancel();
}
