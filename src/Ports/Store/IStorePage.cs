namespace Trillium.Ports;

/// <summary>The game's own page in the shop it came from: newer versions and reviews.</summary>
public interface IStorePage
{
    /// <summary>Answers whether a newer version waits.</summary>
    void AskForUpdate(Action<bool> answer);
    void AskForReview(Action<bool> asked);
    void Open();
}
