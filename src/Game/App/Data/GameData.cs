using Trillium.Engine;

namespace Trillium.App;

/// <summary>The player's small lasting values, each under one key of the preferences: levels, coins, hearts, chests and switches.</summary>
public static partial class GameData
{
    const string Level = "level";
    const string Failures = "FailedOnThisLevel";
    const string LevelInProgress = "gameData";
    const string LastLevelPushed = "lastLevelPushLeaderboard";
    const string StartIndex = "startIndex";

    /// <summary>The device's progress was wiped: whoever keeps progress under keys of their own deletes it too.</summary>
    public static event Action? DeviceDataDeleted
    {
        add => ThisRun.Deleted += value;
        remove => ThisRun.Deleted -= value;
    }

    static Run ThisRun => Game.Current.Get(() => new Run());

    /// <summary>The device's own local time.</summary>
    public static DateTime Now => DateTime.SpecifyKind(Game.Current.Time.GetLocalNow().DateTime, DateTimeKind.Local);

    /// <summary>The level that is played next, counted from 0. Players see it counted from 1.</summary>
    public static int GetCurrentLevel() => Get(Level);
    public static void SetLevel(int level) => Set(Level, level);
    public static void IncreaseLevel() => ForceUpdateLevel(GetCurrentLevel() + 1);

    /// <summary>Goes to a level on which nothing has failed yet.</summary>
    public static void ForceUpdateLevel(int level)
    {
        Set(Failures, 0);
        SetLevel(level);
    }

    public static int GetFailedOnThisLevel() => Get(Failures);

    public static void FailedOnThisLevel()
    {
        var failures = GetFailedOnThisLevel() + 1;
        Set(Failures, failures);
        if (failures == 5) ITracking.I?.TrackEvent("Fail_5_times", ("level", GetCurrentLevel() + 1));
    }

    /// <summary>The level that was left half way, in the words of whoever wrote it.</summary>
    public static string GetGameData() => Preferences.I.Get(LevelInProgress, "");
    public static bool HasSaveGame() => GetGameData().Length > 0;
    public static void SaveGame(string text) => Preferences.I.Set(LevelInProgress, text);
    public static void ClearSaveGame() => Preferences.I.Delete(LevelInProgress);

    /// <summary>The level that the ranking knows of; at first the present one.</summary>
    public static int GetLastLevelPushLeaderboard()
    {
        if (!Preferences.I.Has(LastLevelPushed)) SetLastLevelPushLeaderboard(GetCurrentLevel());
        return Get(LastLevelPushed);
    }

    public static void SetLastLevelPushLeaderboard(int level) => Set(LastLevelPushed, level);

    public static int GetCurrentStartIndex() => Get(StartIndex, 20);
    public static void IncreaseStartIndex(int amount) => Set(StartIndex, GetCurrentStartIndex() + amount);

    public static int GetThemeSelected() => Get("ThemeSelected");
    public static void SetThemeSelected(int index) => Set("ThemeSelected", index);

    /// <summary>Forgets the progress made on this device, before that of another account takes its place.
    /// Switches, themes and tutorials stay.</summary>
    public static void DeleteDeviceData()
    {
        SetLevel(1);
        foreach (var key in new[] { Failures, StartIndex, Coins, StarChest, UnlimitedHearts, LastLevelPushed, LevelInProgress })
            Preferences.I.Delete(key);
        NewPackController.DeleteDeviceData();
        ThisRun.Deleted?.Invoke();
    }

    static int Get(string key, int otherwise = 0) => Preferences.I.Get(key, otherwise);
    static void Set(string key, int value) => Preferences.I.Set(key, value);
    static bool IsSet(string key, bool otherwise = false) => Get(key, otherwise ? 1 : 0) == 1;
    static void Set(string key, bool value) => Set(key, value ? 1 : 0);

    static int Count(string key) => Preferences.I.Count(key);

    /// <summary>What is known for this run only.</summary>
    sealed class Run
    {
        public Action? Deleted;
        public int LevelChestGain, StarChestGain;
    }
}
