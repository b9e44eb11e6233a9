using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Knows which level has something new to teach, and gives that lesson until the player has been through it once.</summary>
public sealed class TutorialController : Node
{
    /// <param name="Level">The level that brings it, as the player sees it.</param>
    /// <param name="Given">Whether it was; the first level is a lesson every time.</param>
    sealed record Entry(int Level, Stored<bool>? Given, Func<Tutorial> Write)
    {
        public bool IsGiven => Given is { Value: true };
    }

    static readonly Entry[] lessons =
    [
        new(Constant.LvTutorial, null, () => new FirstLevelTutorial()),
        new(Constant.LvUnlockCombo, new("QL_ShowComboBar", false, Fate.Device), () => new ComboLesson()),
        .. BoosterType.AllBoosters.Select(booster => new Entry(booster.RequiredLevel, new(booster.LessonKey, false, Fate.Device), booster.Lesson)),
    ];

    /// <summary>Whether the player knows what hides below leaves, and what becomes of a question mark.</summary>
    internal static readonly Stored<bool> GuestsWereShown = new("QL_ShowGuests", false, Fate.Device);
    internal static readonly Stored<bool> HiddenWereShown = new("QL_ShowHidden", false, Fate.Device);

    /// <summary>They come with the first guest and the first hidden tile, whatever the level.</summary>
    static readonly Entry guestLesson = new(0, GuestsWereShown, () => new GuestLesson());
    static readonly Entry hiddenLesson = new(0, HiddenWereShown, () => new HiddenLesson());

    readonly UIGame page;
    readonly BackgroundBehavior background;
    readonly TutorialCanvasController canvas;

    public TutorialController(UIGame page, BackgroundBehavior background)
    {
        (this.page, this.background) = (page, background);
        canvas = Add(new TutorialCanvasController());
    }

    /// <summary>A lesson is under way.</summary>
    public bool IsTeaching { get; private set; }

    /// <summary>Gives the lesson of a level, if it has one that was not given yet. Left half way, it begins anew with the level.</summary>
    public void Start(LevelController level, int shownLevel)
    {
        if (Array.Find(lessons, lesson => lesson.Level == shownLevel) is { IsGiven: false } lesson) level.Run(Give(lesson, level));
        else if (!guestLesson.IsGiven && level.FreeTiles.Any(tile => tile.IsWCTile)) level.Run(Give(guestLesson, level));
        else if (!hiddenLesson.IsGiven && level.FreeTiles.Any(tile => tile.Effect is UnknownTileEffect)) level.Run(Give(hiddenLesson, level));
    }

    IEnumerator<Wait> Give(Entry lesson, LevelController level)
    {
        yield return Wait.Until(() => !level.IsBusy && !StateManager.I.IsPopUpShowing);
        Dim(level, true);
        page.Boosters.OnTutorial(null);
        try
        {
            yield return Wait.For(lesson.Write().Give(level, page, canvas));
            lesson.Given?.Value = true;
        }
        finally
        {
            canvas.Hide();
            page.Boosters.CompleteTutorial();
            Dim(level, false);
            foreach (var tile in level.Board.Tiles) tile.SetBlockState(false);
            level.UpdateStates();
            if (level.IsActive) page.HasExit = lesson.Given is not null;
        }
    }

    /// <summary>Around what is taught it gets dark, and there is no way out.</summary>
    void Dim(LevelController level, bool isDimmed)
    {
        IsTeaching = isDimmed;
        background.Dim(isDimmed);
        level.Dock.Dim(isDimmed);
        if (isDimmed) page.HasExit = false;
    }
}
