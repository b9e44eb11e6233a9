using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Chooses the season by the device's date when the game starts, and keeps it until the game ends.</summary>
public sealed class SpecialThemeManager
{
    /// <summary>Number of levels at the beginning of the game that always use the season's tiles. Later levels do so at random.</summary>
    const int AlwaysSeasonalLevelCount = 5;
    const float SeasonalChance = 0.25f;

    /// <summary>Exists once a level has used a season's tiles.</summary>
    static readonly Stored<int> hadSeasonalLevel = new("FirstTimeUpdateGameSeasonalTheme", 0, StorageScope.Device);
    /// <summary>The level for which the choice of tiles is stored, counted from 0. Negative if normal tiles were chosen.</summary>
    static readonly Stored<int> lastDecidedLevel = new("LevelSeasonalTile", 0, StorageScope.Account);
    /// <summary>Saved settings of the seasons, because the season is chosen before the current settings are fetched.</summary>
    static readonly Stored<string> savedConfig = new("SpecialThemeConfig", "", StorageScope.Device);

    /// <summary>Name of the season that a tester has chosen; "none" for no season. Empty to choose by date.</summary>
    internal static readonly Stored<string> TestSeason = new("TriedSeason", "", StorageScope.Device);

    public SpecialThemeManager(string testSeason = "")
    {
        Season = testSeason.Length > 0 ? Array.Find(SpecialThemeConfig.Default.Themes, season => season.Name == testSeason) : FindSeason();
        FirebaseRemoteConfigMgr.OnFetchedData += () =>
        {
            if (savedConfig.Value != FirebaseRemoteConfigMgr.SpecialTheme) savedConfig.Value = FirebaseRemoteConfigMgr.SpecialTheme;
        };
    }

    public static SpecialThemeManager I => Game.Current.Get(() => new SpecialThemeManager());

    /// <summary>The current season; null if there is none.</summary>
    public SpecialThemeSeason? Season { get; }

    public SpecialThemeData? CurrentTheme => Season is null ? null : SpecialThemeData.All[Season.Name];

    public Place? Home => CurrentTheme?.Home;

    /// <summary>Returns the season's background scene for a level, counted from 1; null if there is no season.</summary>
    public Place? GetPlace(int levelNumber) =>
        CurrentTheme?.Levels is { } places ? places[Math.Max(0, levelNumber - 1) / Places.LevelsPerPlace % places.Count] : null;

    /// <summary>Whether a time in UTC is in the current season. False for the same season of another year.</summary>
    public bool IsInSeason(DateTime time)
    {
        if (Season is null) return false;
        var start = Season.GetStart(GameData.Now);
        var date = TimeZoneInfo.ConvertTimeFromUtc(time, Game.Current.Time.LocalTimeZone);
        return date >= start && date < start.AddYears(1);
    }

    /// <summary>Returns the season of the current date; null for none. Ignores seasons without art.</summary>
    static SpecialThemeSeason? FindSeason()
    {
        var config = SpecialThemeConfig.Parse(savedConfig.Value);
        if (!config.Enable) return null;
        foreach (var season in config.Themes.Where(season => season.Contains(GameData.Now)))
        {
            if (SpecialThemeData.All.ContainsKey(season.Name)) return season;
            Log.Warn($"Special theme asset with key '{season.Name}' not found.");
        }
        return null;
    }

    /// <summary>Whether the next level uses the season's tiles. The decision is stored, so that a retry does not change it.</summary>
    public bool IsSeasonalTiles()
    {
        if (CurrentTheme is null) return false;
        var levelIndex = GameData.GetCurrentLevel();
        if (!hadSeasonalLevel.Exists)
        {
            (hadSeasonalLevel.Value, lastDecidedLevel.Value) = (1, levelIndex);
            return true;
        }
        if (levelIndex < AlwaysSeasonalLevelCount || lastDecidedLevel.Value == levelIndex) return true;
        if (lastDecidedLevel.Value == -levelIndex) return false;
        var isSeasonal = Game.Current.Random.NextSingle() < SeasonalChance;
        lastDecidedLevel.Value = isSeasonal ? levelIndex : -levelIndex;
        return isSeasonal;
    }
}
