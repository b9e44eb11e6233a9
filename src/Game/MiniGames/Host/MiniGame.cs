using Trillium.Engine;

namespace Trillium.MiniGames;

/// <summary>A small game, played within a picture of 820 x 730. It can be begun anew, stopped for a while and, once it is lost, gone on with;
/// of the game around it, it knows only its <see cref="Delegate"/>.</summary>
public abstract class MiniGame : Box
{
    protected MiniGame()
    {
        Anchor = Anchor.Fill;
        Clips = true;
    }

    /// <summary>Whoever frames it.</summary>
    public IMiniGame Delegate { get; internal set; } = null!;

    /// <summary>How often the player has been here, from 1.</summary>
    public int Level { get; internal set; } = 1;

    /// <summary>The player is away for a while.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>The player has won. What still moves before <see cref="IMiniGame.EndGame"/> only shows it.</summary>
    public bool IsWon { get; protected set; }

    public MiniGameSounds Sounds { get; } = new();

    /// <summary>What the ribbon says once it is won, while a lost one may go on, and once it is lost for good.</summary>
    public virtual string WonTitle => "You Win!";
    public virtual string ChanceTitle => "Go On?";
    public virtual string LostTitle => "Lost";

    /// <summary>Says what going on with a lost game would bring.</summary>
    public virtual string SecondChance => "One more try?";

    /// <summary>Said when it is lost for good; it can be played again.</summary>
    /// <param name="prize">The coins that could have been won.</param>
    public virtual string Farewell(int prize) => $"The {prize} coins are gone.\nTry again?";

    /// <summary>What stands below the picture while it is played, 820 x 340. It is built anew after each interruption.</summary>
    public abstract Box BuildFoot();

    /// <summary>Begins. It has been seen at rest until then.</summary>
    public abstract void Load();

    public virtual void PauseGame() => IsPaused = true;
    public virtual void ResumeGame() => IsPaused = false;

    /// <summary>The player has paid to go on after a loss.</summary>
    public abstract void ReviveGame();

    /// <summary>Begins anew, wherever it stands.</summary>
    public virtual void RestartGame()
    {
        IsPaused = IsWon = false;
        Load();
    }

    /// <summary>The player does not go on with a lost game: it may show how it would have ended.</summary>
    public virtual void GiveUp() { }

    protected override void OnDestroy() => Sounds.StopAll();
}
