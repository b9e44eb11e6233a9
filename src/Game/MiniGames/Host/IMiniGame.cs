namespace Trillium.MiniGames;

/// <summary>What a small game can tell whoever frames it.</summary>
public interface IMiniGame
{
    /// <param name="isComplete">Whether it was won.</param>
    void EndGame(bool isComplete);

    /// <summary>The player wants a pause.</summary>
    void PauseGame();

    /// <summary>It has to wait for something, or does no longer.</summary>
    void SetActiveLoading(bool isActive);
}
