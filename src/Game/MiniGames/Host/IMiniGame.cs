namespace Trillium.MiniGames;

/// <summary>The screen that hosts a mini game. The game can call these methods.</summary>
public interface IMiniGame
{
    /// <param name="isWon">Whether the player has won.</param>
    void EndGame(bool isWon);

    /// <summary>Pauses the game and shows the pause menu.</summary>
    void PauseGame();

    /// <summary>Shows or hides the loading indicator.</summary>
    void SetActiveLoading(bool isActive);
}
