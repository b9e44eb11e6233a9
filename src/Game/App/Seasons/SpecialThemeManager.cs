using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Finds the season of a date. The game keeps the art of the season in which it was started until <see cref="SeasonFeature"/> restarts
/// it.</summary>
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

    readonly SpecialThemeConfig config = SpecialThemeConfig.Parse(savedConfig.Value);
    readonly bool isTest;

    public SpecialThemeManager(string testSeason = "")
    {
        isTest = testSeason.Length > 0;
        Season = isTest ? Array.Find(SpecialThemeConfig.Default.Themes, season => season.Name == testSeason) : FindSeason(GameData.Now);
        FirebaseRemoteConfigMgr.OnFetchedData += () =>
        {
            if (savedConfig.Value == FirebaseRemoteConfigMgr.SpecialTheme) return;
            savedConfig.Value = FirebaseRemoteConfigMgr.SpecialTheme;
            // Log mistakes now, although the setting applies from the next start on.
            _ = SpecialThemeConfig.Parse(savedConfig.Value);
        };
    }

    public static SpecialThemeManager I => Game.Current.Get(() => new SpecialThemeManager());

    /// <summary>The season in which the game was started; null if there was none.</summary>
    public SpecialThemeSeason? Season { get; }

    /// <summary>Whether a season has begun or ended since the game was started.</summary>
    public bool IsOutdated => !isTest && FindSeason(GameData.Now) != Season;

    public SpecialThemeData? CurrentTheme => Season is null ? null : SpecialThemeData.All[Season.Name];

    public Place? Home => CurrentTheme?.Home;

    /// <summary>Returns the season's background scene for a level, counted from 1; null if there is no season.</summary>
    public Place? GetPlace(int levelNumber) =>
        CurrentTheme?.Levels is { } places ? places[Math.Max(0, levelNumber - 1) / Places.LevelsPerPlace % places.Count] : null;

    /// <summary>Whether the current season has begun since a time in UTC. Also true if a wrong clock has recorded a time after the season.</summary>
    public bool HasSeasonBegunSince(DateTime time)
    {
        if (Season is null) return false;
        var start = Season.GetStart(GameData.Now);
        var date = TimeZoneInfo.ConvertTimeFromUtc(time, Game.Current.Time.LocalTimeZone);
        return date < start || date >= start.AddYears(1);
    }

    /// <summary>Returns the season of a date; null for none. Ignores seasons without art.</summary>
    public SpecialThemeSeason? FindSeason(DateTime date) => !config.Enable ? null
        : Array.Find(config.Themes, season => SpecialThemeData.All.ContainsKey(season.Name) && season.Contains(date));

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
