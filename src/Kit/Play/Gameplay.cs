using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Starts, continues and ends levels of all game modes. Level numbers are those of the main mode, from 1.</summary>
public sealed class Gameplay : Node
{
    public const string PausePopUp = "Pause";

    readonly Func<int> getLevel;
    Routine? loadRoutine;

    /// <summary>The level that has started but not ended; null for none.</summary>
    int? runningLevel;

    /// <summary>The level whose win is saved but not announced yet; null for none.</summary>
    int? wonLevel;

    /// <param name="getLevel">Returns the player's current level in the main mode.</param>
    public Gameplay(GameModeController mainMode, Func<int> getLevel)
    {
        this.getLevel = getLevel;
        Children = [MainMode = Mode = mainMode];
    }

    public static Gameplay I => Game.Current.Get<Gameplay>();

    /// <summary>Raised before a level is loaded, with the player's level and, for analytics, where the start was chosen.</summary>
    public event Action<int, string>? LevelStarted;

    /// <summary>Raised when a level of any mode is won, with the player's level in the main mode. The win has not increased it yet.</summary>
    public event Action<int>? LevelCompleted;

    /// <summary>Raised when the win is saved and the result can be shown, with the player's level before the win.</summary>
    public event Action<int>? Won;

    /// <summary>Raised when a level is lost, or when a saved level that was lost is loaded again.</summary>
    public event Action? Lost;

    /// <summary>Raised when a level is won, lost or restarted, but not when the player leaves it. Passes the player's level (before a win raises it),
    /// whether the level was won, and the reason for a loss. A lost level can still be continued.</summary>
    public event Action<int, bool, string>? LevelEnded;

    public GameModeController MainMode { get; }

    /// <summary>The current game mode. Reset to <see cref="MainMode"/> when the player returns to the home screen.</summary>
    public GameModeController Mode { get; private set; }

    public bool IsMainMode => Mode == MainMode;

    /// <summary>The player's level in the main mode, even while another mode is played.</summary>
    public int Level => getLevel();

    /// <summary>True from the start of a level until the player returns to the home screen, also between two levels.</summary>
    public bool IsInGamePlay { get; private set; }

    /// <summary>Whether a level has started whose result is not final yet.</summary>
    public bool IsLevelRunning => runningLevel is not null;

    /// <summary>Number of times that the player has paid coins to continue in this attempt.</summary>
    public int ContinueCount { get; set; }

    /// <summary>Starts a level. The placement tells analytics from where it was started.</summary>
    /// <param name="mode">The game mode; null for the current one.</param>
    public void PlayGame(string startPlacement, float delay, GameModeController? mode = null)
    {
        if (mode is not null && mode != Mode)
        {
            Mode.Unload();
            Mode = mode;
        }
        LevelStarted?.Invoke(Level, startPlacement);
        Load(delay);
    }

    /// <summary>Restarts the level. Before the first move, the level keeps its tiles if possible, so that players cannot restart until they get easy
    /// ones.</summary>
    /// <param name="startPlacement">Reported to analytics with the start of the new attempt. <paramref name="endPlacement"/> is reported as the
    /// reason for the end of the old one.</param>
    public void RestartGame(string startPlacement, string endPlacement)
    {
        if (runningLevel == Level && !Mode.HasPlayerActed && Mode.TryRestartUnchanged()) return;
        LevelStarted?.Invoke(Level, startPlacement);
        LevelEnded?.Invoke(Level, false, endPlacement);
        Mode.OnLost();
        LeaveLevel();
        Mode.ClearForRestart();
        Load(0.6f);
    }

    /// <summary>Leaves the level and returns to the home screen.</summary>
    public void OnBackToHome()
    {
        loadRoutine?.Cancel();
        IsInGamePlay = false;
        Mode.Pause();
        LeaveLevel();
        Mode.Stop();
        // The home screen's textures may have been released. Prepare them before the petals of the transition open.
        Game.Find<Window>()?.Preload(Places.I.Home.Pictures);
        StateManager.I.LoadState("Home", withTransition: true);
    }

    /// <summary>Opens the pause popup later in the frame, because a click in the same frame may decide the level.</summary>
    public void ShowPausePanel() => Scope.After(0, () =>
    {
        if (IsLevelRunning && Mode.CanPause) StateManager.I.LoadPopup(PausePopUp);
    });

    /// <summary>Called when the player has paid to continue a lost level, before <see cref="OnRevive"/>.</summary>
    public void OnContinuePaid(int coins)
    {
        ContinueCount++;
        Mode.OnContinuePaid(coins);
    }

    /// <summary>Continues a lost level.</summary>
    public void OnRevive()
    {
        Mode.UnPause();
        Mode.Revive();
    }

    /// <summary>Saves the win and its rewards. The last animations may still be running.</summary>
    public void RecordWin()
    {
        if (wonLevel is not null) return;
        Mode.Pause();
        wonLevel = Level;
        LevelCompleted?.Invoke(wonLevel.Value);
        Mode.OnWon();
        EndLevel(LevelOutcome.Won);
    }

    /// <summary>Announces a win after the last tile has gone. Saves the win first if it is not saved yet.</summary>
    public void OnWinLevel()
    {
        RecordWin();
        var level = wonLevel!.Value;
        wonLevel = null;
        Won?.Invoke(level);
        LevelEnded?.Invoke(level, true, "");
    }

    public void OnFailedLevel()
    {
        OfferSecondChance();
        LevelEnded?.Invoke(Level, false, Mode.LossReason);
        Mode.OnLost();
    }

    /// <summary>Offers to continue a lost level if the game mode allows it. Also called when a lost level is loaded again.</summary>
    public void OfferSecondChance()
    {
        Mode.Pause();
        Lost?.Invoke();
    }

    /// <summary>Called when the player does not continue a lost level.</summary>
    public void GiveUp() => EndLevel(LevelOutcome.Lost);

    protected override void OnCreate()
    {
        Game.Register(this);
        // Usually the petals of a transition cover the screen now, so the player does not see the background scene change.
        StateManager.I.StateEntered += state =>
        {
            if (state == "Game") Mode.ShowBackground();
            else if (!IsInGamePlay)
            {
                Mode.Unload();
                Mode = MainMode;
            }
        };
    }

    void Load(float delay)
    {
        loadRoutine?.Cancel();
        loadRoutine = Run(WaitToLoadGame(delay));
    }

    IEnumerator<Wait> WaitToLoadGame(float delay)
    {
        IsInGamePlay = true;
        Mode.Prepare();
        // If the player comes from another screen, the background is shown later, when the state "Game" is entered.
        if (StateManager.I.CurrentState is null or { Name: "Game" }) Mode.ShowBackground();
        if (delay > 0) yield return Wait.Seconds(delay);
        // On a slow machine the petals of the transition may still be closed.
        if (StateManager.I.Transition is { IsClosed: true } transition) yield return Wait.Until(() => !transition.IsClosed);

        ContinueCount = 0;
        if (!Mode.Load())
        {
            // If the petals of the transition are still closing, they must open before they can close again.
            yield return Wait.Until(() => !StateManager.I.IsBusy);
            OnBackToHome();
            Toast.Show($"{Mode.Title} cannot be opened");
            yield break;
        }
        runningLevel = Level;
        Features.I.OnLevelStart(Level);
    }

    void LeaveLevel()
    {
        wonLevel = null;
        EndLevel(Mode.HasPlayerActed ? LevelOutcome.Left : LevelOutcome.Unplayed);
    }

    /// <summary>Tells all features the result, once for each attempt. A lost level has not ended while it can still be continued.</summary>
    void EndLevel(LevelOutcome outcome)
    {
        if (runningLevel is not { } endedLevel) return;
        runningLevel = null;
        Features.I.OnLevelEnd(new(endedLevel, outcome, Mode.StarCount ?? 0) { IsSideLevel = !IsMainMode });
        Mode.OnEnded();
    }
}
