using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The level that is played, of whatever kind: begins it, goes on with it and leaves it, and tells what becomes of it. Levels are told
/// as the player sees them, from 1.</summary>
public sealed class Gameplay : Node
{
    public const string PausePopUp = "Pause";

    readonly Func<int> level;
    Routine? loading;

    /// <summary>The level that was begun and has not ended.</summary>
    int? openLevel;

    /// <summary>The level whose win is booked and still to be told.</summary>
    int? won;

    /// <param name="road">The kind to which the large button of the home screen leads.</param>
    /// <param name="level">How far the player has come on the road.</param>
    public Gameplay(GameModeController road, Func<int> level)
    {
        this.level = level;
        Children = [Road = Mode = road];
    }

    public static Gameplay I => Game.Current.Get<Gameplay>();

    /// <summary>A level begins; and from where it was asked for.</summary>
    public event Action<int, string>? LevelStarted;

    /// <summary>A level was won; it is still the player's current one.</summary>
    public event Action<int>? LevelCompleted;

    /// <summary>A level was won and is booked: what follows may be shown.</summary>
    public event Action<int>? Won;

    /// <summary>A level is lost: a second chance may be offered.</summary>
    public event Action? Lost;

    /// <summary>A level has ended: which, whether it was won, and why not.</summary>
    public event Action<int, bool, string>? LevelEnded;

    public GameModeController Road { get; }

    /// <summary>The kind of the present level; at home that of the road.</summary>
    public GameModeController Mode { get; private set; }

    public bool IsOnRoad => Mode == Road;

    /// <summary>The player's level on the road, whatever is played: by it opens what the game has to offer.</summary>
    public int Level => level();

    /// <summary>From the start of a level until the player goes home.</summary>
    public bool IsInGamePlay { get; private set; }

    /// <summary>How often the player has paid to go on with this level.</summary>
    public int ContinueCount { get; set; }

    /// <param name="mode">The kind, if it is to be another than the present one.</param>
    public void PlayGame(string placement, float delay, GameModeController? mode = null)
    {
        if (mode is not null && mode != Mode)
        {
            Mode.Unload();
            Mode = mode;
        }
        LevelStarted?.Invoke(Level, placement);
        Load(delay);
    }

    /// <summary>Gives the level up and begins it anew. Before the first tile nothing is given up: neither does it count as a loss, nor can a better
    /// level be had by it.</summary>
    /// <param name="startPlacement">What the new start is reported as, and the end of the present one.</param>
    public void RestartGame(string startPlacement, string endPlacement)
    {
        if (openLevel is not null && !Mode.IsPlayed && Mode.TryDealAgain()) return;
        LevelStarted?.Invoke(Level, startPlacement);
        LevelEnded?.Invoke(Level, false, endPlacement);
        Mode.OnLost();
        LeaveLevel();
        Mode.Sweep();
        Load(0.6f);
    }

    public void OnBackToHome()
    {
        loading?.Cancel();
        IsInGamePlay = false;
        Mode.Pause();
        LeaveLevel();
        Mode.Stop();
        // Its textures may have made room for those of the levels; they are there again when the petals part.
        Game.Find<Window>()?.Prepare(Places.I.Home.Pictures);
        StateManager.I.LoadState("Home", withHomeTransition: true);
    }

    /// <summary>Not over a level that a tap of the same frame decides.</summary>
    public void ShowPausePanel() => Scope.After(0, () =>
    {
        if (openLevel is not null && Mode.CanPause) StateManager.I.LoadPopup(PausePopUp);
    });

    /// <summary>The player has paid to go on; <see cref="OnRevive"/> follows when that was seen.</summary>
    public void OnPaid(int coins)
    {
        ContinueCount++;
        Mode.OnPaid(coins);
    }

    /// <summary>A lost level goes on.</summary>
    public void OnRevive()
    {
        Mode.UnPause();
        Mode.Revive();
    }

    /// <summary>The level can no longer be lost: all that the win brings is the player's from now on, however long the last of it is still to be
    /// seen.</summary>
    public void BookWin()
    {
        if (won is not null) return;
        Mode.Pause();
        won = Level;
        LevelCompleted?.Invoke(won.Value);
        Mode.OnWon();
        EndLevel(LevelOutcome.Won);
    }

    /// <summary>The level is won, and the player has seen it.</summary>
    public void OnWinLevel()
    {
        BookWin();
        var level = won!.Value;
        won = null;
        Won?.Invoke(level);
        LevelEnded?.Invoke(level, true, "");
    }

    public void OnFailedLevel()
    {
        OfferSecondChance();
        LevelEnded?.Invoke(Level, false, Mode.ReasonOfLoss);
        Mode.OnLost();
    }

    /// <summary>The level is lost, as is known already.</summary>
    public void OfferSecondChance()
    {
        Mode.Pause();
        Lost?.Invoke();
    }

    /// <summary>The player does not want to go on with a lost level.</summary>
    public void GiveUp() => EndLevel(LevelOutcome.Lost);

    protected override void OnCreate()
    {
        Game.Register(this);
        // The place changes while the petals are closed over it.
        StateManager.I.StateEntered += state =>
        {
            if (state == "Game") Mode.Show();
            else if (!IsInGamePlay)
            {
                Mode.Unload();
                Mode = Road;
            }
        };
    }

    void Load(float delay)
    {
        loading?.Cancel();
        loading = Run(WaitToLoadGame(delay));
    }

    IEnumerator<Wait> WaitToLoadGame(float delay)
    {
        IsInGamePlay = true;
        Mode.Prepare();
        // From another screen one sees the place only when the petals part.
        if (StateManager.I.CurrentState is null or { Name: "Game" }) Mode.Show();
        if (delay > 0) yield return Wait.Seconds(delay);
        // On a slow machine the petals part later.
        if (StateManager.I.Transition is { IsClosed: true } petals) yield return Wait.Until(() => !petals.IsClosed);

        ContinueCount = 0;
        if (!Mode.Load())
        {
            // The petals that close over the way here have to part before they can close again.
            yield return Wait.Until(() => !StateManager.I.IsBusy);
            OnBackToHome();
            Hint.Show($"{Mode.Title} cannot be opened.");
            yield break;
        }
        openLevel = Level;
        Features.I.OnLevelStart(Level);
    }

    void LeaveLevel()
    {
        won = null;
        EndLevel(Mode.IsPlayed ? LevelOutcome.Left : LevelOutcome.Unplayed);
    }

    /// <summary>Tells the features once for each level how it ended; a lost one may still go on until it is given up.</summary>
    void EndLevel(LevelOutcome outcome)
    {
        if (openLevel is not { } ended) return;
        openLevel = null;
        Features.I.OnLevelEnd(new(ended, outcome, Mode.StarCount ?? 0) { IsBesideRoad = !IsOnRoad });
        Mode.OnEnded();
    }
}
