using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>The table on which levels are laid, one at a time, with the place around it and the page above it.</summary>
public sealed class GameController : Node
{
    readonly LevelDatabase database;

    public GameController(LevelDatabase database, Action onExit)
    {
        this.database = database;
        Children = [new UITouchScreen(), Background = new(), Page = new(onExit), Lessons = new(Page, Background)];
    }

    public static GameController I => Game.Current.Get<GameController>();

    /// <summary>A level lies on the table; its tiles are still coming. Whoever takes part in levels joins here, each time anew.</summary>
    public event Action<LevelController>? LevelLaid;

    public BackgroundBehavior Background { get; }
    public UIGame Page { get; }
    public TutorialController Lessons { get; }

    /// <summary>The level on the table.</summary>
    public LevelController? Level { get; private set; }

    /// <summary>Lays the player's level; false when there is none that could be played.</summary>
    /// <param name="kept">How it lay when the player left it, if they did.</param>
    public bool LoadLevel(KeptLevel? kept = null)
    {
        if (kept is not null)
        {
            LoadCustomLevel(kept.LevelData, kept.Tiles, kept);
            Page.Combo.Resume(kept.Stars);
            if (kept.Guests > 0 && Features.I.GuestsOf(kept.Level) is { } found) Page.Guests.Begin(new(Level!, found, kept), kept.GuestsFound);
            return true;
        }
        var index = GameData.GetCurrentLevel();
        if (index == 0)
        {
            LoadCustomLevel(FirstLevel.Data, FirstLevel.Placement(database));
            return true;
        }
        if (database.GetLevelData(index) is not { } level || level.GetAmountOfFilledCells() < 3)
        {
            Log.Error($"Level {index + 1} cannot be played");
            return false;
        }
        LoadCustomLevel(level, TileDealer.Deal(level, database.AvailableForLevel(level, CustomLevel.StreakTileCount), Game.Random));
        if (Features.I.GuestsOf(index + 1) is { } guests) Page.Guests.Begin(new(Level!, guests));
        return true;
    }

    public void LoadCustomLevel(LevelData level, PreloadedLevelData tiles, KeptLevel? kept = null)
    {
        UnloadLevel();
        var number = GameData.GetCurrentLevel() + 1;
        Level = Add(new LevelController(level, tiles, BoardSettings.Current with { FliesIn = Places.IsFirstInAPlace(number) }, kept));
        TellAnimal(Level);
        Page.OnLevelStarted(Level, number);
        Page.Visible = true;
        LevelLaid?.Invoke(Level);
    }

    public void UnloadLevel()
    {
        Level?.Close();
        Level = null;
        Page.Visible = false;
    }

    /// <summary>Has drawn what will be seen of the player's level, also what may come at any moment.</summary>
    public void PrepareBackground() => Game.Find<Window>()?.Prepare(
    [
        .. FindPlace()?.Pictures ?? [], .. Page.FindAll<Image>().Select(image => image.Picture),
        .. Picture.FindAll("level"), .. Picture.FindAll("weekly"), .. SmallPictures.All,
    ]);

    public void LoadBackground()
    {
        if (FindPlace() is { } place) Background.GoTo(place);
        Background.Visible = true;
    }

    public void UnloadBackground() => Background.Visible = false;

    protected override void OnCreate() => Game.Register(this);

    /// <summary>The animal of the place takes part in the level.</summary>
    void TellAnimal(LevelController level)
    {
        Background.React(PlaceMood.Calm);
        level.Dock.MatchCombined += (_, _) => Background.React(level.IsOpen ? PlaceMood.Triple : PlaceMood.Won);
        level.Dock.Filled += () => Background.React(PlaceMood.Lost);
        level.TileReturned += () => Background.React(PlaceMood.Calm);
    }

    Place? FindPlace() => database.GetLastAvailableBackgroundData() is { } stage ? Places.I.OfLevel(stage.AvailableFromLevel) : null;
}
