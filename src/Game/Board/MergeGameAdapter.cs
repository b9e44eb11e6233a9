using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>The board's only door. Here the rest of the game starts and leaves levels, and hears what became of them. Levels are told as
/// the player sees them, from 1.</summary>
public sealed partial class MergeGameAdapter : Node
{
    readonly GameController game;
    Routine? loading;

    /// <summary>The level that was begun and has not ended, as the player sees it.</summary>
    int? openLevel;

    /// <summary>Whether a tile of it was taken.</summary>
    bool isPlayed;

    public MergeGameAdapter(LevelDatabase database)
    {
        game = Add(new GameController(database, ShowPausePanel));
        game.LevelLaid += level =>
        {
            level.Won += OnWinLevel;
            level.Lost += OnFailedLevel;
            level.TileTaken += _ => isPlayed = true;
        };
    }

    public static MergeGameAdapter I => Game.Current.Get<MergeGameAdapter>();

    /// <summary>A level begins; and from where it was asked for.</summary>
    public event Action<int, string>? LevelStarted;

    /// <summary>From the start of a level until the player goes home.</summary>
    public bool IsInGamePlay { get; private set; }

    /// <summary>How often the player has paid to go on with this level.</summary>
    public int ContinueCount { get; set; }

    /// <summary>The stars collected in this level.</summary>
    public int StarCount => game.Page.Combo.StarCount;

    /// <summary>How many tiles lie on the board.</summary>
    public int TileCount => game.Level?.Board.Tiles.Count ?? 0;

    public void PlayGame(string placement, float delay)
    {
        LevelStarted?.Invoke(ShownLevel, placement);
        Load(delay);
    }

    /// <summary>Gives the level up and begins it anew.</summary>
    /// <param name="startPlacement">What the new start is reported as, and the end of the present one.</param>
    public void RestartGame(string startPlacement, string endPlacement)
    {
        LevelStarted?.Invoke(ShownLevel, startPlacement);
        LevelEnded?.Invoke(ShownLevel, false, endPlacement);
        CustomLevel.OnLose();
        LeaveLevel();
        game.Level?.Sweep();
        Load(0.6f);
    }

    public void OnBackToHome()
    {
        loading?.Cancel();
        IsInGamePlay = false;
        Pause();
        LeaveLevel();
        game.Level?.Stop();
        // Its textures may have made room for those of the levels; they are there again when the petals part.
        Game.Find<Window>()?.Prepare(Places.I.Home.Pictures);
        StateManager.I.LoadState("Home", withHomeTransition: true);
    }

    public void ShowPausePanel()
    {
        if (!game.Page.HasExit || game.Level is not { IsOpen: true }) return;
        StateManager.I.LoadPopup("Pause");
    }

    /// <summary>Keeps the combo from running out while the game is out of sight.</summary>
    public void Pause() => game.Page.Combo.PauseComboBar();

    public void UnPause() => game.Page.Combo.ResumeCombo();

    /// <summary>A shop gives a booster for a video. What is bought needs no call: the buttons count it up by themselves.</summary>
    public void AfterRewardAds(BoosterType booster) => game.Page.Boosters.AfterRewardAds(booster);

    protected override void OnCreate()
    {
        Game.Register(this);
        // The place changes while the petals are closed over it.
        StateManager.I.StateEntered += state =>
        {
            if (state == "Game") game.LoadBackground();
            else if (!IsInGamePlay)
            {
                game.UnloadLevel();
                game.UnloadBackground();
            }
        };
    }

    static int ShownLevel => GameData.GetCurrentLevel() + 1;

    void Load(float delay)
    {
        loading?.Cancel();
        loading = Run(WaitToLoadGame(delay));
    }

    IEnumerator<Wait> WaitToLoadGame(float delay)
    {
        IsInGamePlay = true;
        MusicManager.PlayMusicAtGame();
        game.Page.HasExit = false;
        // From another screen one sees the place only when the petals part.
        if (StateManager.I.CurrentState is null or { Name: "Game" }) game.LoadBackground();
        else game.PrepareBackground();
        if (delay > 0) yield return Wait.Seconds(delay);

        ContinueCount = 0;
        if (!game.LoadLevel())
        {
            // The petals that close over the way here have to part before they can close again.
            yield return Wait.Until(() => !StateManager.I.IsBusy);
            OnBackToHome();
            Hint.Show($"Level {ShownLevel} cannot be opened.");
            yield break;
        }
        (openLevel, isPlayed) = (ShownLevel, false);
        Features.I.OnLevelStart(ShownLevel);
        var level = game.Level!;
        level.Loaded += () =>
        {
            game.Page.HasExit = true;
            game.Lessons.Start(level, ShownLevel);
        };
    }
}
