namespace Trillium.Ports;

/// <summary>Desktop notifications. Cancel them when the player returns to the game.</summary>
public interface INotifications
{
    /// <summary>Replaces an earlier notification that has not been shown yet.</summary>
    void Schedule(TimeSpan delay, string text);

    void Cancel();
}
