using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Registers the board's services, rewards and developer commands.</summary>
public static class BoardModule
{
    public static void Register(Game game)
    {
        var database = game.Register(new LevelDatabase(Content.Folder, new(Log.Info, Log.Error))
        {
            Random = game.Random,
            BackgroundData =
            [
                .. Enumerable.Range(0, 1000).Select(placeIndex => placeIndex * Places.LevelsPerPlace + 1)
                    .Select(level => new BackgroundData(Places.I.FindForLevel(level).Name, level)),
            ],
            CurrentLevel = GameData.GetCurrentLevel,
            ExcludedKind = () => Features.I.FindGuests(GameData.LevelNumber)?.Guest.SimilarTile,
            Season = () => SpecialThemeManager.I is { CurrentTheme: { } theme } themeManager
                ? new(themeManager.IsSeasonalTiles(), theme.TutorialLowTile, theme.TutorialHighTile)
                : default,
            Packs = () => new(NewPackController.GetTotalPackUnlocked(), NewPackController.GetTotalObjectUnlocked(), NewPackController.IsPriority()),
        });
        database.InitSeasonalTile([.. SpecialThemeManager.I.CurrentTheme?.Tiles ?? []]);
        Task.Run(database.DefaultLevel.Initialize);
        var levelBundles = game.Register(new LevelBundleManager(database));
        database.RemoteLevels = () => levelBundles.RemoteLevels;
        FirebaseRemoteConfigMgr.OnFetchedData += levelBundles.DownloadFileLevel;
        // Log mistakes at the start, not only after several wins or losses.
        FirebaseRemoteConfigMgr.OnFetchedData += () =>
            _ = (Streak.Parse(FirebaseRemoteConfigMgr.WinStreak), Streak.Parse(FirebaseRemoteConfigMgr.LoseStreak));
        NewPackController.Tiles = [.. database.Tiles.Select(kind => new PackTile(kind.CollectionID, kind.Icon))];
        game.Persistent.Add(new Gameplay(new MergeGameAdapter(database), () => GameData.LevelNumber));
        foreach (var kind in BoosterType.AllBoosters.Select(booster => booster.Reward).Concat(TimedBooster.All.Select(booster => booster.Reward)))
            Rewards.I.Add(kind);
        DeveloperPanel.I?.AddHeading("Play");
        DeveloperPanel.I?.Add("Board", () => Gameplay.I.IsInGamePlay ? "in a level" : "at home",
        [
            ("WIN", CreateLevelCommand(game => game.OnWinLevel())),
            ("LOSE", CreateLevelCommand(game => game.OnFailedLevel())),
            ("AGAIN", CreateLevelCommand(game => game.RestartGame("developer", "developer"))),
        ]);
    }

    /// <summary>Returns a developer command that does nothing outside of a level.</summary>
    static Action CreateLevelCommand(Action<Gameplay> command) => () =>
    {
        if (Gameplay.I.IsInGamePlay) command(Gameplay.I);
    };
}
