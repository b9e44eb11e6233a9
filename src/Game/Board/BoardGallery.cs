using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Pictures and film strips of the board for developers.</summary>
static class BoardGallery
{
    /// <summary>A board whose middle layer is a ring, as text for <see cref="LoadBoard"/>.</summary>
    public static readonly string[][] RingLayout =
    [
        ["...#...", ".......", ".......", ".......", ".......", ".......", "...#..."],
        [".####.", "##..##", "#....#", "#....#", "##..##", ".####."],
        ["..###..", ".#####.", "#######", "#######", "#######", ".#####.", "..###.."],
    ];

    /// <summary>A board with every obstacle. <see cref="ParseCell"/> defines the symbols.</summary>
    static readonly string[][] obstacleLayout =
    [
        ["......", "......", "......", "..##..", "......", "......"],
        ["??##**#", "#>.#.#^", "##+.+##", "xx#.#xx", "#*#?#*#", "##>.#>.", "#######"],
    ];

    public static void Register(Gallery gallery)
    {
        gallery.Add("level", () => Play(24, tapCount: 5));
        gallery.Add("level-kept", RestoreSavedLevel);
        gallery.Add("level-first", () => Play(1, tapCount: 1));
        gallery.Add("level-full", () => Play(560, tapCount: 0));
        foreach (var levelNumber in new[] { 62, 63, 83 }) gallery.Add($"level-piles-{levelNumber}", () => Play(levelNumber, tapCount: 0));
        gallery.Add("level-flight", TapThree);
        gallery.Add("level-triple", ShowLeavingTriple);
        gallery.Add("level-close-call", () => FillDock(DockSize.Default - 1));
        gallery.Add("level-won", Win);
        gallery.Add("level-lost", () => FillDock(DockSize.Default));
        gallery.Add("level-revived", LoseAndRevive);
        gallery.Add("level-dock-on-top", () => WithDockOnTop(LoseAndRevive()));
        gallery.Add("level-wide-rows", () =>
        {
            Game.Current.Register<IRemoteConfiguration>(new SingleSettingConfiguration("Tile", "1"));
            return Play(24, tapCount: 5);
        });
        gallery.Add("level-obstacles", LoadObstacles);
        foreach (var obstacle in new[] { TileEffectType.Ice, TileEffectType.Crate })
            gallery.Add($"level-advice-{obstacle.ToString().ToLowerInvariant()}", () => TapBlockedTile(obstacle));
        GuestGallery.Register(gallery);
        gallery.AddStrip("new-place", 1.8f, EnterNewPlace);
        gallery.AddStrip("tap", 0.9f, TapOne);
        gallery.AddStrip("tap-in-vain", 2.4f, () => TapBlockedTile(TileEffectType.Crate, secondsAfterTap: 0));
        gallery.AddStrip("triple", 1.2f, TapTriple);
        gallery.AddStrip("win", 3.3f, TapLastTriple);
        gallery.AddStrip("loss", 2.2f, FillLastSlot);
        for (var placeIndex = 0; placeIndex < Scenery.LevelPlaces.Count; placeIndex++)
        {
            var levelNumber = placeIndex * Places.LevelsPerPlace + 8;
            gallery.Add($"level-{Scenery.LevelPlaces[placeIndex].Name}", () => Play(levelNumber, tapCount: 2));
            gallery.Add($"level-{Scenery.LevelPlaces[placeIndex].Name}-later",
                () => Play(levelNumber + Scenery.LevelPlaces.Count * Places.LevelsPerPlace, tapCount: 2));
        }
        BoosterGallery.Register(gallery);
        ComboGallery.Register(gallery);
        LessonGallery.Register(gallery);
        LevelSheets.Register(gallery);
    }

    public static IEnumerator<Wait> WithDockOnTop(IEnumerator<Wait> steps)
    {
        Game.Current.Register<IRemoteConfiguration>(new SingleSettingConfiguration("TrayPosition", "true"));
        return steps;
    }

    /// <summary>Sets the player's level, counted from 1, and unlocks the tiles earned on the way.</summary>
    public static void SkipToLevel(int levelNumber)
    {
        for (var wonLevel = 1; wonLevel < levelNumber; wonLevel++)
        {
            GameData.SetLevel(wonLevel);
            NewPackController.OnWin();
        }
        GameData.SetLevel(levelNumber - 1);
        NewPackController.LevelsForNewTiles = 0;
        TutorialController.IsHiddenPictureLessonCompleted.Value = true;
    }

    public static IEnumerator<Wait> Play(int levelNumber, int tapCount)
    {
        SkipToLevel(levelNumber);
        Gameplay.I.PlayGame("gallery", 0);
        yield return Wait.Until(() => GameController.I.Level is { IsBusy: false });
        var level = GameController.I.Level!;
        for (var i = 0; i < tapCount; i++)
        {
            level.Tap(level.FreeTiles.First());
            yield return Wait.Seconds(0.7f);
        }
    }

    static IEnumerator<Wait> TapThree()
    {
        yield return Wait.For(Play(40, tapCount: 0));
        var level = GameController.I.Level!;
        foreach (var tile in level.FreeTiles.Take(3).ToList())
        {
            level.Tap(tile);
            yield return Wait.Seconds(0.08f);
        }
    }

    /// <summary>Starts a level that is the first with its background scene. Ends when the tiles begin to fly in.</summary>
    static IEnumerator<Wait> EnterNewPlace()
    {
        SkipToLevel(1 + 3 * Places.LevelsPerPlace);
        Gameplay.I.PlayGame("gallery", 0);
        yield return Wait.Until(() => GameController.I.Level is not null);
    }

    static IEnumerator<Wait> TapOne()
    {
        yield return Wait.For(Play(40, tapCount: 0));
        GameController.I.Level!.Tap(GameController.I.Level.FreeTiles.First());
    }

    static IEnumerator<Wait> TapTriple()
    {
        SkipToLevel(40);
        var level = LoadBoard(RingLayout);
        yield return Wait.Until(() => !level.IsBusy);
        TakeTriple(level);
    }

    /// <summary>Wins a level on the game screen, so that the popup with the result follows.</summary>
    static IEnumerator<Wait> TapLastTriple()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        var level = LoadBoard([["...", "...", "..."], ["###", "###", "###"]]);
        yield return Wait.Until(() => !level.IsBusy);
        for (var triple = 0; triple < 2; triple++)
        {
            TakeTriple(level);
            yield return Wait.Seconds(1);
        }
        TakeTriple(level);
    }

    static void TakeTriple(LevelController level)
    {
        foreach (var tile in level.FreeTiles.GroupBy(tile => tile.TileData).First(kind => kind.Count() >= 3).Take(3).ToList()) level.Tap(tile);
    }

    static IEnumerator<Wait> ShowLeavingTriple()
    {
        yield return Wait.For(TapTriple());
        var level = GameController.I.Level!;
        yield return Wait.Until(() => level.Dock.Tiles.Any(docked => docked.State == DockedState.Leaving));
        yield return Wait.Seconds(0.08f);
    }

    static IEnumerator<Wait> Win()
    {
        var level = LoadBoard([["..."], ["###"]]);
        yield return Wait.Until(() => !level.IsBusy);
        foreach (var tile in level.FreeTiles.ToList()) level.Tap(tile);
        yield return Wait.Until(() => level.Dock.IsClear);
    }

    /// <summary>Takes tiles of different kinds until the dock holds this many.</summary>
    static IEnumerator<Wait> FillDock(int count)
    {
        yield return Wait.For(Play(40, tapCount: 0));
        var level = GameController.I.Level!;
        while (level.Dock.Tiles.Count < count)
        {
            TapNewKind(level);
            yield return Wait.Seconds(0.1f);
        }
        yield return Wait.Seconds(0.35f);
    }

    static void TapNewKind(LevelController level)
    {
        var next = level.FreeTiles.FirstOrDefault(tile => level.Dock.Tiles.All(docked => !docked.Tile.IsSameType(tile)));
        if (next is not null) level.Tap(next);
    }

    static IEnumerator<Wait> FillLastSlot()
    {
        // Rewarded videos are loaded only after the fetch of the settings has ended.
        FirebaseRemoteConfigMgr.Fetch();
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        yield return Wait.For(FillDock(DockSize.Default - 1));
        yield return Wait.Until(() => RewardedVideo.IsAvailable);
        TapNewKind(GameController.I.Level!);
    }

    public static IEnumerator<Wait> LoseAndRevive()
    {
        yield return Wait.For(FillDock(DockSize.Default));
        yield return Wait.Seconds(1);
        StateManager.I.ExitPopUpAll();
        Gameplay.I.OnRevive();
        yield return Wait.Seconds(1);
    }

    public static IEnumerator<Wait> TakeTriples(int tripleCount)
    {
        var level = GameController.I.Level!;
        for (; tripleCount > 0; tripleCount--)
        {
            level.SubmitElements([.. level.GetTilesHint()!]);
            yield return Wait.Seconds(0.8f);
        }
    }

    /// <summary>Fills the last slot of the dock with a chained pair, which takes one tile more than there are slots.</summary>
    public static void LoseWithPair()
    {
        var level = GameController.I.Level!;
        var tilesOfNewKinds = level.FreeTiles.DistinctBy(tile => tile.Kind).Concat(level.Board.Tiles).DistinctBy(tile => tile.Kind);
        level.SubmitElements([.. tilesOfNewKinds.Take(DockSize.Max)]);
    }

    /// <summary>Fills the dock with tiles that form no triple.</summary>
    public static void Lose()
    {
        var level = GameController.I.Level!;
        // Limit the attempts, in case taps do not fill the dock.
        for (var tapCount = 0; tapCount < 50; tapCount++)
        {
            var next = level.FreeTiles.Where(tile => level.Dock.Tiles.Count(docked => docked.Tile.IsSameType(tile)) < 2)
                .MinBy(tile => tile.Effect is null ? 0 : 1);
            if (next is null || !level.Tap(next)) return;
        }
    }

    static IEnumerator<Wait> LoadObstacles()
    {
        var level = LoadBoard(obstacleLayout);
        yield return Wait.Until(() => !level.IsBusy);
    }

    /// <summary>Loads a level again without ending it, so that its saved state is restored.</summary>
    static IEnumerator<Wait> RestoreSavedLevel()
    {
        yield return Wait.For(Play(24, tapCount: 5));
        Gameplay.I.PlayGame("gallery", 0);
        yield return Wait.Until(() => GameController.I.Level is { IsRestored: true, IsBusy: false });
        yield return Wait.Seconds(1);
    }

    static IEnumerator<Wait> TapBlockedTile(TileEffectType obstacle, float secondsAfterTap = 0.5f)
    {
        yield return Wait.For(LoadObstacles());
        var level = GameController.I.Level!;
        level.Tap(level.Board.Tiles.Where(tile => tile.Effect?.EffectType == obstacle && !tile.IsFree).MaxBy(tile => tile.IsUncovered)!);
        yield return Wait.Seconds(secondsAfterTap);
    }

    /// <summary>Loads a board drawn as text, one character per cell. The top layer and the top row come first.</summary>
    public static LevelController LoadBoard(string[][] layers)
    {
        var layout = new LevelData
        {
            BottomLayerWidth = layers[^1][0].Length, BottomLayerHeight = layers[^1].Length, ElementsPerLevel = 12,
            Layers = [.. layers.Select(rows => new Layer([.. rows.Reverse().Select(row => new LayerRow([.. row.Select(ParseCell)]))]))],
        };
        var game = GameController.I;
        game.LoadBackground();
        game.Page.HasPauseButton = true;
        game.LoadCustomLevel(layout, TileDealer.Deal(layout, Game.Current.Get<LevelDatabase>().AvailableForLevel(layout, 0), new Random(1)));
        return game.Level!;
    }

    static CellData ParseCell(char symbol) => symbol switch
    {
        '.' => default,
        '?' => new(true, TileEffectType.Unknown),
        'x' => new(true, TileEffectType.Crate),
        '*' => new(true, TileEffectType.Ice),
        '>' => new(true, TileEffectType.Link, Direction.Left),
        '^' => new(true, TileEffectType.Link, Direction.Up),
        '+' => new(true, TileEffectType.Stack, Direction.Up, 2),
        _ => new(true),
    };

    sealed class SingleSettingConfiguration(string name, string value) : IRemoteConfiguration
    {
        public void Fetch(Action<bool> onFetched) { }
        public string? Get(string key) => key == name ? value : null;
    }
}
