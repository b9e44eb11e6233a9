namespace Trillium.MiniGames;

/// <summary>The screen that hosts a mini game. The game can call these methods.</summary>
public interface IMiniGame
{
    /// <summary>Pays the prize. Call this as soon as the player has won, before any animation.</summary>
    void RecordWin();

    /// <summary>Shows the result. Call this after the animations.</summary>
    /// <param name="isWon">Whether the player has won.</param>
    void EndGame(bool isWon);

    /// <summary>Pauses the game and shows the pause menu.</summary>
    void PauseGame();

    /// <summary>Shows or hides the loading indicator.</summary>
    void SetActiveLoading(bool isActive);
}
