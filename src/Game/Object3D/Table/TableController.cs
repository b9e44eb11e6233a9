using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Games with pieces on a table, with all that stands around them.
/// What lies on the table is told by the kinds that derive from it.</summary>
public abstract class TableController : GameModeController
{
    /// <summary>With this many on the table a game was nearly won.</summary>
    const int FewPieces = 15;
    /// <summary>Seconds that a second chance adds.</summary>
    const float MoreTime = 60;

    public static readonly PaidChance Paid = new("paidOnTable");

    readonly Canvas ground;
    readonly PlaneManager plane;
    bool isPlayed;
    int stars;

    protected TableController() => Children =
    [
        ground = new("Table ground") { Layer = Layers.Board, Visible = false, Children = [plane = new()] },
        Page = new(),
    ];

    /// <summary>The game that lies on the table.</summary>
    public TableLevel? Level { get; private set; }

    public TablePage Page { get; }

    public override string ReasonOfLoss => Page.Clock.IsTimeUp ? "out_of_time" : OutOfBoxes;
    public override Place Place => base.Place with { Music = ["Workshop"], Flowers = Theme.Flowers };
    public override int? StarCount => stars;
    public override bool IsPlayed => isPlayed;
    public override bool IsBusy => Level is not { IsBusy: false };
    public override bool CanPause => Level is { IsOpen: true, IsBusy: false };
    public override bool IsNearlyWon => Level?.Pieces.Count <= FewPieces;

    /// <summary>Whether players are shown what they have not met yet.</summary>
    protected virtual bool Teaches => true;

    /// <summary>How the table is laid.</summary>
    protected virtual TableTheme Theme => TableTheme.Everyday;

    /// <summary>What lies on the table in the coming game.</summary>
    protected abstract TableSetup NextGame();

    /// <summary>The first piece is taken: from now on leaving is losing.</summary>
    protected virtual void OnBegun() { }

    /// <summary>What is told beside the clock: which game of how many it is, say.</summary>
    protected virtual Box? BuildSign() => null;

    public override Box BuildSecondChance() => Page.Clock.IsTimeUp
        ? new Box
        {
            Size = new(740, 420),
            Children =
            [
                new Image("shop/time-large") { Y = 144, Size = new(290, 290) },
                new Label("Time is up!\nTake one more minute and go on.", Look.Text with { Size = 42 }) { Y = 362 },
            ],
        }
        : new FreedPlaces([.. Level?.Holder.Loose().Select(piece => piece.Picture.Name) ?? []]);

    public override void LetChoose(Action begin) => StateBoosterSelection.Ask(Title, begin);

    /// <summary>The table is drawn while the petals are still closed over it.</summary>
    public override void Prepare() => Game.Find<Window>()?.Prepare([Picture.Find(Theme.Picture)]);

    public override void Show() => ground.Visible = true;

    public override bool Load()
    {
        Level?.Destroy();
        var setup = NextGame();
        if (BoosterSelection.I.Use(TimedBooster.Thunder)) setup = setup with { Strikes = TimedBooster.StruckTriples };
        var hasMoreTime = setup.Seconds < ClockController.Endless && BoosterSelection.I.Use(TimedBooster.ExtraTime);
        (isPlayed, stars) = (false, 0);
        Paid.Forget();
        var lift = LevelScaler.Lift;
        plane.SetMaterial(setup.Theme);
        (plane.Y, Page.Boosters.Y) = (-lift, TablePage.BoostersY - lift);
        var level = Level = Add(new TableLevel(setup, lift) { Layer = Layers.Board + 1 });
        Page.Clock.Init(setup.Seconds);
        Page.Sign = BuildSign();
        Page.Visible = true;
        Page.Boosters.OnLevelStarted(new TableBoosters(level, Page.Clock, plane));
        level.Loaded += () =>
        {
            if (Teaches && VideoTutorial.Next(setup.Extras.Select(extra => extra.Kind)) is { } lesson) level.Run(Teach(level, lesson));
            else Page.Clock.IsPause = false;
            if (hasMoreTime) Page.Clock.FetchTime(TimedBooster.ExtraSeconds);
        };
        level.PieceTaken += _ =>
        {
            if (!isPlayed) OnBegun();
            isPlayed = true;
        };
        level.Lost += () =>
        {
            Paid.Forget();
            Gameplay.I.OnFailedLevel();
        };
        level.Decided += Book;
        level.Won += () => Win(level);
        return true;
    }

    public override void Pause() => Page.Clock.IsPause = true;

    public override void UnPause() => Page.Clock.IsPause = false;

    public override void OnPaid(int coins) => Paid.Add(coins);

    public override void Revive()
    {
        if (Page.Clock.IsTimeUp) Page.Clock.AddTime(MoreTime);
        Level?.Revive();
    }

    public override void UseBooster(RewardKind booster) => Page.Boosters.UseAtOnce(booster);

    public override void Stop() => Level?.Stop();

    public override void Sweep() => Level?.Sweep();

    public override void Unload()
    {
        Level?.Destroy();
        Level = null;
        Paid.Forget();
        ground.Visible = Page.Visible = false;
    }

    protected override void OnCreate() => Page.Clock.TimeUp += () => Level?.OnTimeUp();

    /// <summary>The player has seen the pieces come to rest before a lesson lies over them.</summary>
    static IEnumerator<Wait> Teach(TableLevel level, VideoTutorial lesson)
    {
        const float longest = 5;
        var (clock, start) = (Game.Current.Clock, Game.Current.Clock.Game);
        level.IsBusy = true;
        yield return Wait.Until(() => !level.Table.IsMoving || clock.Game - start > longest);
        level.IsBusy = false;
        StateManager.I.Open(new StateVideoTutorial(lesson));
    }

    /// <summary>What is left of the time is won as stars, at once; only then is it seen.</summary>
    void Book()
    {
        stars = Page.Clock.StarCount;
        Paid.Forget();
        Gameplay.I.BookWin();
    }

    void Win(TableLevel level)
    {
        // Lightning may have taken the last ones, and not the player.
        Book();
        Sounds.I.Play("levelComplete");
        Gameplay.I.OnWinLevel();
        var number = 0;
        level.Run(Page.Clock.OnClear(() =>
        {
            Sounds.I.Play("starLand", step: number++ % 6);
            Sparkles.ThrowFew(Page.Clock);
        }));
    }
}
