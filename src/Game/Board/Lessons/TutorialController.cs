using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Starts lessons on new features during levels. A lesson is repeated until the player has completed it.</summary>
public sealed class TutorialController : Node
{
    /// <param name="Level">Number of the level that starts the lesson, counted from 1; 0 if a special tile starts it. The first level is always a
    /// lesson: its <paramref name="Completed"/> is null.</param>
    sealed record Entry(int Level, Stored<bool>? Completed, Func<Tutorial> Create)
    {
        public bool IsCompleted => Completed is { Value: true };

        /// <summary>Whether a free tile is the special tile that the lesson is about; null for lessons that need none.</summary>
        public Func<TileBehavior, bool>? IsAbout { get; init; }

        public bool CanStart(LevelController level) => IsAbout is null || level.FreeTiles.Any(IsAbout);
    }

    static readonly Entry[] lessons =
    [
        new(Constant.LvTutorial, null, () => new FirstLevelTutorial()),
        new(Constant.LvUnlockCombo, new("QL_ShowComboBar", false, StorageScope.Account), () => new ComboLesson()),
        .. BoosterType.AllBoosters.Select(booster =>
            new Entry(booster.RequiredLevel, new(booster.LessonKey, false, StorageScope.Account), booster.CreateLesson)),
    ];

    /// <summary>Whether the lessons on guests and on hidden pictures were completed.</summary>
    internal static readonly Stored<bool> IsTileGuestLessonCompleted = new("QL_ShowGuests", false, StorageScope.Account);
    internal static readonly Stored<bool> IsHiddenPictureLessonCompleted = new("QL_ShowHidden", false, StorageScope.Account);

    /// <summary>Lessons for levels that begin with a free tile that has a guest or a hidden picture.</summary>
    static readonly Entry[] specialTileLessons =
    [
        new(0, IsTileGuestLessonCompleted, () => new GuestLesson()) { IsAbout = tile => tile.IsWCTile },
        new(0, IsHiddenPictureLessonCompleted, () => new HiddenPictureLesson()) { IsAbout = tile => tile.Effect is UnknownTileEffect },
    ];

    readonly UIGame page;
    readonly BackgroundBehavior background;
    readonly TutorialCanvasController canvas;

    public TutorialController(UIGame page, BackgroundBehavior background)
    {
        (this.page, this.background) = (page, background);
        canvas = Add(new TutorialCanvasController());
    }

    public bool IsLessonRunning { get; private set; }

    /// <summary>Starts the lesson for a level, if there is one that the player has not completed.</summary>
    public void Start(LevelController level, int levelNumber)
    {
        if (Array.Find(lessons, lesson => lesson.Level == levelNumber) is { IsCompleted: false } lesson) level.Run(RunLesson(lesson, level));
        // The lessons below require a certain tile, which could fill the dock of a restored level.
        else if (!level.IsRestored && Array.Find(specialTileLessons, lesson => !lesson.IsCompleted && lesson.CanStart(level)) is { } tileLesson)
            level.Run(RunLesson(tileLesson, level));
    }

    IEnumerator<Wait> RunLesson(Entry lesson, LevelController level)
    {
        yield return Wait.Until(() => !level.IsBusy && !StateManager.I.IsPopUpShowing);
        // The player may have taken the special tile meanwhile.
        if (!lesson.CanStart(level)) yield break;
        SetLessonRunning(level, true);
        page.Boosters.OnTutorial(null);
        try
        {
            yield return Wait.For(lesson.Create().Start(level, page, canvas));
            lesson.Completed?.Value = true;
        }
        finally
        {
            canvas.Hide();
            page.Boosters.CompleteTutorial();
            SetLessonRunning(level, false);
            foreach (var tile in level.Board.Tiles) tile.SetBlockState(false);
            level.UpdateStates();
            if (level.IsActive) page.HasPauseButton = lesson.Completed is not null;
        }
    }

    /// <summary>Dims the background and the dock during a lesson. Hides the pause button, but does not show it again.</summary>
    void SetLessonRunning(LevelController level, bool isRunning)
    {
        IsLessonRunning = isRunning;
        background.Dim(isRunning);
        level.Dock.Dim(isRunning);
        if (isRunning) page.HasPauseButton = false;
    }
}
