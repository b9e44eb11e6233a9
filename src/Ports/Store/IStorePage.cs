namespace Trillium.Ports;

/// <summary>The game's page in a store, for updates and reviews.</summary>
public interface IStorePage
{
    /// <summary>Whether the game has a page in a store.</summary>
    bool IsAvailable { get; }
    /// <summary>Calls back with whether a newer version is available.</summary>
    void CheckForUpdate(Action<bool> callback);
    /// <summary>Asks the player to rate the game in the store. Calls back with whether that was possible.</summary>
    void RequestReview(Action<bool> callback);
    /// <summary>Opens the page. Returns false if that is not possible.</summary>
    bool OpenPage();
}
