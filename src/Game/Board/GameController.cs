using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Loads levels, one at a time, with their background, controls and lessons.</summary>
public sealed class GameController : Node
{
    readonly LevelDatabase database;

    public GameController(LevelDatabase database, Action onPauseClicked)
    {
        this.database = database;
        Children = [new UITouchScreen(), Background = new(), Page = new(onPauseClicked), Lessons = new(Page, Background)];
    }

    public static GameController I => Game.Current.Get<GameController>();

    /// <summary>Raised when a level was created, before its tiles appear.</summary>
    public event Action<LevelController>? LevelCreated;

    public BackgroundBehavior Background { get; }
    public UIGame Page { get; }
    public TutorialController Lessons { get; }

    public LevelController? Level { get; private set; }

    /// <summary>Loads the player's current level, or restores a saved one. Returns false if the level cannot be played.</summary>
    public bool LoadLevel(LevelSnapshot? saved = null)
    {
        if (saved is not null)
        {
            LoadCustomLevel(saved.LevelData, saved.Tiles, saved);
            Page.Combo.RestoreStars(saved.Stars);
            if (saved.Guests > 0 && Features.I.FindGuests(saved.Level, isSaved: true, saved.GuestId) is { } savedGuests)
                Page.Guests.Start(new(Level!, savedGuests, saved));
            return true;
        }
        var levelIndex = GameData.GetCurrentLevel();
        if (levelIndex == 0)
        {
            LoadCustomLevel(FirstLevel.Data, FirstLevel.CreateTiles(database));
            return true;
        }
        if (database.GetLevelData(levelIndex) is not { } layout || layout.GetAmountOfFilledCells() < 3)
        {
            Log.Error($"Level {levelIndex + 1} cannot be played");
            return false;
        }
        LoadCustomLevel(layout, TileDealer.Deal(layout, database.AvailableForLevel(layout, CustomLevel.StreakTileCount), Game.Random));
        if (Features.I.FindGuests(levelIndex + 1) is { } guests) Page.Guests.Start(new(Level!, guests));
        return true;
    }

    /// <summary>Loads a level with the given layout and tiles. Used for ordinary levels, too.</summary>
    public void LoadCustomLevel(LevelData layout, PreloadedLevelData tiles, LevelSnapshot? saved = null)
    {
        UnloadLevel();
        var levelNumber = GameData.LevelNumber;
        Level = Add(new LevelController(layout, tiles, BoardSettings.Current with { TilesFlyIn = Places.HasPlaceChanged(levelNumber) }, saved));
        ConnectAnimal(Level);
        Page.OnLevelStarted(Level, levelNumber);
        Page.Visible = true;
        LevelCreated?.Invoke(Level);
    }

    public void UnloadLevel()
    {
        Level?.Close();
        Level = null;
        Page.Visible = false;
    }

    /// <summary>Preloads the pictures of the level's background, board and controls.</summary>
    public void PreloadPictures() => Game.Find<Window>()?.Preload(
    [
        .. FindPlace()?.Pictures ?? [], .. Page.FindAll<Image>().Select(image => image.Picture),
        .. SeasonArt.FindAll("level"), .. Picture.FindAll("weekly"), .. PreloadedPictures.All, .. WinBloom.Pictures,
    ]);

    /// <summary>Shows the background of the player's level.</summary>
    public void LoadBackground()
    {
        if (FindPlace() is { } place) Background.GoTo(place);
        Background.Visible = true;
    }

    /// <summary>Hides the background.</summary>
    public void UnloadBackground() => Background.Visible = false;

    protected override void OnCreate() => Game.Register(this);

    /// <summary>Lets the animal in the background react to the level.</summary>
    void ConnectAnimal(LevelController level)
    {
        Background.React(AnimalMood.Calm);
        level.Dock.MatchCombined += (_, _) => Background.React(level.IsUndecided ? AnimalMood.Triple : AnimalMood.Won);
        level.Dock.Filled += () => Background.React(AnimalMood.Lost);
        level.TileReturned += () => Background.React(AnimalMood.Calm);
    }

    Place? FindPlace() => database.GetLastAvailableBackgroundData() is { } background ? Places.I.FindForLevel(background.AvailableFromLevel) : null;
}
