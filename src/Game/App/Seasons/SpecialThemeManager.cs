using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Knows which season it is by the device's date, and what the game wears in it. It is chosen at the start, for the whole run.</summary>
public sealed class SpecialThemeManager
{
    /// <summary>Up to here every level of a season is dealt with its tiles, later only some, by chance.</summary>
    const int LevelShowSeasonal = 5;
    const float SeasonalChance = 0.25f;

    static readonly Stored<int> firstTime = new("FirstTimeUpdateGameSeasonalTheme", 0, Fate.Device);
    /// <summary>The last level that was decided on; negative when it got the usual tiles.</summary>
    static readonly Stored<int> decided = new("LevelSeasonalTile", 0, Fate.Account);
    /// <summary>The seasons as they were set last. The game is dressed before the settings of today have arrived.</summary>
    static readonly Stored<string> setting = new("SpecialThemeConfig", "", Fate.Device);

    /// <summary>The season that a tester wants to see on any day, or "none".</summary>
    internal static readonly Stored<string> Tried = new("TriedSeason", "", Fate.Device);

    /// <param name="tried">Takes the place of the date's season unless it is empty.</param>
    public SpecialThemeManager(string tried = "")
    {
        Season = tried.Length > 0 ? Array.Find(SpecialThemeConfig.Default.Themes, season => season.Name == tried) : FindSeason();
        FirebaseRemoteConfigMgr.OnFetchedData += () =>
        {
            if (setting.Value != FirebaseRemoteConfigMgr.SpecialTheme) setting.Value = FirebaseRemoteConfigMgr.SpecialTheme;
        };
    }

    public static SpecialThemeManager I => Game.Current.Get(() => new SpecialThemeManager());

    /// <summary>Null outside of all seasons.</summary>
    public SpecialThemeSeason? Season { get; }

    public SpecialThemeData? CurrentTheme => Season is null ? null : SpecialThemeData.All[Season.Name];

    public Place? Home => CurrentTheme?.Home;

    public Place? OfLevel(int level) =>
        CurrentTheme?.Levels is { } places ? places[Math.Max(0, level - 1) / Places.LevelsInAPlace % places.Count] : null;

    /// <summary>A season without art is left out.</summary>
    static SpecialThemeSeason? FindSeason()
    {
        var config = SpecialThemeConfig.Parse(setting.Value);
        return config.Enable
            ? config.Themes.FirstOrDefault(season => season.Holds(GameData.Now) && SpecialThemeData.All.ContainsKey(season.Name))
            : null;
    }

    /// <summary>Whether the coming level is dealt with the season's tiles. That is decided once for each level, so that it has the same when
    /// it is tried again.</summary>
    public bool IsSeasonalTiles()
    {
        if (CurrentTheme is null) return false;
        var level = GameData.GetCurrentLevel();
        if (!firstTime.Exists)
        {
            (firstTime.Value, decided.Value) = (1, level);
            return true;
        }
        if (level < LevelShowSeasonal || decided.Value == level) return true;
        if (decided.Value == -level) return false;
        var isSeasonal = Game.Current.Random.NextSingle() < SeasonalChance;
        decided.Value = isSeasonal ? level : -level;
        return isSeasonal;
    }
}
