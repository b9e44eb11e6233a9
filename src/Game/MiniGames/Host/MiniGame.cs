using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Base class of mini games, which fill an area of 820 x 730. A game can be paused, restarted, and continued after a loss.</summary>
public abstract class MiniGame : Box
{
    protected MiniGame()
    {
        Anchor = Anchor.Fill;
        ClipsChildren = true;
    }

    /// <summary>The screen that hosts the game.</summary>
    public IMiniGame Delegate { get; internal set; } = null!;

    /// <summary>The player's level in this mini game, counted from 1.</summary>
    public int Level { get; internal set; } = 1;

    public bool IsPaused { get; private set; }

    public MiniGameSounds Sounds { get; } = new();

    public virtual string WonTitle => "You Win!";
    /// <summary>Title after a loss that the player can undo by continuing.</summary>
    public virtual string ContinueTitle => "Continue?";
    /// <summary>Title after the final loss.</summary>
    public virtual string LostTitle => "Lost";

    /// <summary>Text that offers to continue a lost game.</summary>
    public virtual string ContinueText => "One more try?";

    /// <summary>Returns the text for the final loss.</summary>
    /// <param name="prize">The coins that the player can win by playing again.</param>
    public virtual string GetLossText(int prize) => $"You can still win the {NumberLabel.GroupThousands(prize)} coins.\nTry again?";

    /// <summary>Creates the controls below the game, 820 x 340. Called each time they are shown.</summary>
    public abstract Box CreateControls();

    /// <summary>Starts or restarts the game. Before the first call, the game is only displayed.</summary>
    public abstract void Load();

    public virtual void PauseGame() => IsPaused = true;
    public virtual void ResumeGame() => IsPaused = false;

    /// <summary>Continues a lost game, after the player has paid or watched a video.</summary>
    public abstract void ReviveGame();

    /// <summary>Restarts the game, whether it is running, paused or lost.</summary>
    public virtual void RestartGame()
    {
        IsPaused = false;
        Load();
    }

    /// <summary>Called when a lost game is not continued. The game may show the solution.</summary>
    public virtual void GiveUp() { }

    protected override void OnDestroy() => Sounds.StopLoops();
}
