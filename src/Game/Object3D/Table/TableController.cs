using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Base class of the game modes on the 3D table. Derived classes define the games.</summary>
public abstract class TableController : GameModeController
{
    /// <summary>A lost game counts as nearly won if at most this many pieces are left on the table.</summary>
    const int MaxPiecesWhenNearlyWon = 15;
    /// <summary>Seconds added to the clock if the player continues a game after the time was over.</summary>
    const float ContinueSeconds = 60;

    /// <summary>Coins paid to continue the current game. They are refunded if the program ends before the game.</summary>
    public static readonly ContinueRefund PaidCoins = new("paidOnTable");

    /// <summary>Sounds that only games on the table need, and that are therefore not rendered when the program starts.</summary>
    static readonly string[] sounds = ["CrashBrick_BW.16999", "pieceOnWood", "pieceOnPiece", "Link_Gameplay", "clockFrozen"];

    readonly Canvas backgroundCanvas;
    readonly PlaneManager tablePicture;
    bool hasPlayerActed;
    int starCount;

    protected TableController() => Children =
    [
        backgroundCanvas = new("Table ground")
        {
            Layer = Layers.Board, Visible = false,
            Children = [tablePicture = new()],
        },
        Page = new(),
    ];

    /// <summary>The current game; null for none.</summary>
    public TableLevel? Level { get; private set; }

    public TablePage Page { get; }

    public override string LossReason => Page.Clock.IsTimeUp ? "out_of_time" : DockFullReason;
    public override Place Place => base.Place with { Music = ["Workshop"], FlowerSet = Theme.FlowerSet };
    public override int? StarCount => starCount;
    public override bool HasPlayerActed => hasPlayerActed;
    public override bool IsBusy => Level is not { IsBusy: false };
    public override bool CanPause => Level is { IsUndecided: true, IsBusy: false };
    public override bool IsNearlyWon => Level?.Pieces.Count <= MaxPiecesWhenNearlyWon;

    /// <summary>Whether lessons are shown that the player has not seen yet.</summary>
    protected virtual bool ShowsTutorials => true;

    protected virtual TableTheme Theme => TableTheme.Everyday;

    protected abstract TableSetup CreateNextSetup();

    /// <summary>Called at the player's first move: a piece, a booster or a second chance. From then on, leaving the game can have a cost, such as a
    /// heart.</summary>
    protected virtual void OnBegun() { }

    /// <summary>Creates the box beside the clock, for example with the number of the game; null for none.</summary>
    protected virtual Box? BuildSign() => null;

    public override Box BuildSecondChance() => Page.Clock.IsTimeUp
        ? new Box
        {
            Size = new(740, 420),
            Children =
            [
                new Image("shop/time-large") { Y = 144, Size = new(290, 290) },
                new Label("Time is up!\nContinue with one more minute?", Look.Text with { Size = 42 }) { Y = 362 },
            ],
        }
        : Level is { Holder: var holder } ? new RevivePreview([.. holder.FindUnmatched().Select(piece => piece.Picture.Name)], holder.SlotCount)
        : base.BuildSecondChance();

    public override void Enter(Action begin) => StateBoosterSelection.ShowOrStartGame(Title, begin);

    /// <summary>Renders the picture and the sounds of the table in advance.</summary>
    public override void Prepare()
    {
        Game.Find<Window>()?.Preload([Picture.Find(Theme.PictureName)]);
        foreach (var sound in sounds) Sounds.I.Prepare(sound);
    }

    public override void ShowBackground()
    {
        // The petals of the transition open when its textures are ready.
        if (!backgroundCanvas.Visible) tablePicture.SetMaterial(Theme);
        backgroundCanvas.Visible = true;
    }

    public override bool Load()
    {
        Level?.Destroy();
        var setup = CreateNextSetup();
        if (BoosterSelection.I.TryUse(TimedBooster.Thunder)) setup = setup with { LightningTriples = TimedBooster.ThunderTriples };
        var hasExtraTime = setup.Seconds < ClockController.UnlimitedSeconds && BoosterSelection.I.TryUse(TimedBooster.ExtraTime);
        (hasPlayerActed, starCount) = (false, 0);
        PaidCoins.Clear();
        var lift = LevelScaler.BottomOffset;
        tablePicture.SetMaterial(Theme);
        (tablePicture.Y, Page.Boosters.Y) = (-lift, TablePage.BoostersY - lift);
        var level = Level = Add(new TableLevel(setup, lift) { Layer = Layers.Board + 1, Table = { ShadowColor = Theme.ShadowColor } });
        Page.Clock.Init(setup.Seconds);
        Page.Sign = BuildSign();
        Page.Visible = true;
        Page.Boosters.OnLevelStarted(new TableBoosters(level, Page.Clock, tablePicture));
        level.Loaded += () =>
        {
            if (ShowsTutorials && TableLesson.FindNext(setup.ObstacleShares.Select(share => share.Kind)) is { } lesson)
                level.Run(ShowTutorial(level, lesson));
            else Page.Clock.IsPause = false;
            if (hasExtraTime) Page.Clock.AddTimeWithFlight(TimedBooster.ExtraSeconds);
        };
        level.PieceTaken += _ => BeginIfNew();
        level.Lost += () =>
        {
            PaidCoins.Clear();
            Gameplay.I.OnFailedLevel();
        };
        level.WinDecided += SaveWin;
        level.Won += () => Win(level);
        return true;
    }

    public override void Pause() => Page.Clock.IsPause = true;

    public override void UnPause() => Page.Clock.IsPause = false;

    public override void OnContinuePaid(int coins) => PaidCoins.Add(coins);

    public override void Revive()
    {
        BeginIfNew();
        if (Page.Clock.IsTimeUp) Page.Clock.AddTime(ContinueSeconds);
        Level?.Revive();
    }

    public override void OnBoosterEarned(RewardKind booster) => Page.Boosters.UseEarnedBooster(booster);

    public override void Stop() => Level?.Stop();

    public override void ClearForRestart() => Level?.StopAndClear();

    public override void Unload()
    {
        Level?.Destroy();
        Level = null;
        PaidCoins.Clear();
        backgroundCanvas.Visible = Page.Visible = false;
    }

    protected override void OnCreate()
    {
        Page.Clock.TimeUp += () => Level?.OnTimeUp();
        Page.Boosters.BoosterUsed += _ => BeginIfNew();
    }

    void BeginIfNew()
    {
        if (hasPlayerActed) return;
        hasPlayerActed = true;
        BoosterSelection.I.TakeUsed();
        OnBegun();
    }

    /// <summary>Shows a lesson when the pieces have come to rest, or after a few seconds. Then starts the clock.</summary>
    IEnumerator<Wait> ShowTutorial(TableLevel level, TableLesson lesson)
    {
        const float maxSeconds = 5, startDelay = 0.5f;
        var (clock, startTime) = (Game.Current.Clock, Game.Current.Clock.Game);
        level.IsBusy = true;
        yield return Wait.Until(() => !level.Table.IsMoving || clock.Game - startTime > maxSeconds);
        level.IsBusy = false;
        var popUp = StateManager.I.Open(new StateVideoTutorial(lesson));
        yield return Wait.Until(() => popUp.IsClosing);
        yield return Wait.RealSeconds(startDelay);
        Page.Clock.IsPause = false;
    }

    /// <summary>Converts the remaining time into stars and saves the win.</summary>
    void SaveWin()
    {
        starCount = Page.Clock.StarCount;
        PaidCoins.Clear();
        Gameplay.I.RecordWin();
    }

    void Win(TableLevel level)
    {
        // The win is not saved yet if lightning took the last pieces.
        SaveWin();
        Sounds.I.Play("levelComplete");
        Gameplay.I.OnWinLevel();
        var shownStars = 0;
        level.Run(Page.Clock.OnClear(() =>
        {
            Sounds.I.Play("starLand", step: shownStars++ % 5);
            Sparkles.EmitFew(Page.Clock);
        }));
    }
}
