using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>The player's stored values: levels, coins, hearts, chests and settings.</summary>
public static partial class GameData
{
    /// <summary>Storage key of the time at which the player selected a picture in the collection.</summary>
    public const string ThemeSelectionKey = "ThemeSelectedAt";

    static readonly Stored<int> currentLevel = new("level", 0, StorageScope.Account);
    static readonly Stored<int> failureCount = new("FailedOnThisLevel", 0, StorageScope.Account);
    static readonly Stored<string> levelInProgress = new("gameData", "", StorageScope.LocalProgress);
    static readonly Stored<int> selectedTheme = new("ThemeSelected", 0, StorageScope.Account, follows: ThemeSelectionKey);
    static readonly Stored<DateTime> themeSelectedAt = new(ThemeSelectionKey, default, StorageScope.Account);

    /// <summary>The device's own local time.</summary>
    public static DateTime Now => DateTime.SpecifyKind(Game.Current.Time.GetLocalNow().DateTime, DateTimeKind.Local);

    /// <summary>Number of the first level that is not won yet, from 1. All settings and screens count levels from 1.</summary>
    public static int LevelNumber => GetCurrentLevel() + 1;

    /// <summary>Returns the index of that level, from 0: how many levels the player has won. Compare limits with <see cref="LevelNumber"/>
    /// instead.</summary>
    public static int GetCurrentLevel() => currentLevel.Value;
    public static void SetLevel(int level) => currentLevel.Value = level;
    public static void IncreaseLevel() => ForceUpdateLevel(GetCurrentLevel() + 1);

    /// <summary>Sets the level and resets its number of failures.</summary>
    public static void ForceUpdateLevel(int level)
    {
        failureCount.Value = 0;
        SetLevel(level);
    }

    /// <summary>Returns how often the player has failed at the current level.</summary>
    public static int GetFailedOnThisLevel() => failureCount.Value;

    /// <summary>Counts a failure at the current level.</summary>
    public static void FailedOnThisLevel()
    {
        if (++failureCount.Value == 5) ITracking.I?.TrackEvent("Fail_5_times", ("level", LevelNumber));
    }

    /// <summary>Returns the serialized level in progress; empty if there is none.</summary>
    public static string GetGameData() => levelInProgress.Value;
    public static bool HasSaveGame() => GetGameData().Length > 0;

    /// <summary>Whether the game starts in a level: for new players, and if there is a saved level and nothing awaits the player at home. Otherwise,
    /// players who need several days for a level would miss their daily rewards.</summary>
    public static bool StartsInLevel =>
        (GetCurrentLevel() <= 0 && Storage.I.LostDataPath is null) || (HasSaveGame() && Features.I.ReasonToGoHome is null);

    /// <summary>Stores the level in progress. An empty text deletes it.</summary>
    public static void SaveGame(string serializedLevel) => levelInProgress.Value = serializedLevel;

    /// <summary>Returns the index of the picture selected in the collection. The picture determines the background scenes.</summary>
    public static int GetThemeSelected() => selectedTheme.Value;
    public static void SetThemeSelected(int index) => (selectedTheme.Value, themeSelectedAt.Value) = (index, UtcNow);

    /// <summary>When the player selected the picture, by the clock of the device. Default if they never did.</summary>
    public static DateTime ThemeSelectedAt => themeSelectedAt.Value;

    /// <summary>Deletes the progress on this device and restarts the game. The player skips the first level, which is a lesson.</summary>
    public static void DeleteDeviceData()
    {
        Storage.I.WipeProgress();
        SetLevel(1);
        GameRestart.Start();
    }

    /// <summary>Replaces the progress on this device by these values, and restarts the game.</summary>
    public static void ReplaceProgress(IReadOnlyDictionary<string, string> values)
    {
        Storage.I.LoadAccount(values);
        GameRestart.Start();
    }
}
