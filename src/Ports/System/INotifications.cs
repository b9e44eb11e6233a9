namespace Trillium.Ports;

/// <summary>Desktop notifications for players who have minimized the game.</summary>
public interface INotifications
{
    /// <summary>Replaces an earlier notification that has not been shown yet.</summary>
    void Schedule(TimeSpan delay, string text);

    void Cancel();
}
