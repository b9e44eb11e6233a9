namespace Trillium.Ports;

/// <summary>The game's own page in the shop it came from: newer versions and reviews.</summary>
public interface IStorePage
{
    /// <summary>Whether the game came from a shop at all.</summary>
    bool IsThere { get; }
    /// <summary>Answers whether a newer version waits.</summary>
    void AskForUpdate(Action<bool> answer);
    /// <summary>Has the shop ask the player to rate the game; answers whether it did.</summary>
    void AskForReview(Action<bool> asked);
    /// <summary>Shows the page; false where nothing can.</summary>
    bool Open();
}
