namespace Trillium.MiniGames;

/// <summary>Methods that a mini game calls on the screen that hosts it.</summary>
public interface IMiniGame
{
    /// <param name="isComplete">Whether it was won.</param>
    void EndGame(bool isComplete);

    /// <summary>Pauses the game and shows the pause menu.</summary>
    void PauseGame();

    /// <summary>Shows or hides the loading indicator.</summary>
    void SetActiveLoading(bool isActive);
}
