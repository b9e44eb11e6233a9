using Trillium.Engine;

namespace Trillium.App;

/// <summary>The player's lasting values: levels, coins, hearts, chests and switches.</summary>
public static partial class GameData
{
    static readonly Stored<int> level = new("level", 0, Fate.Account);
    static readonly Stored<int> failures = new("FailedOnThisLevel", 0, Fate.Account);
    static readonly Stored<string> levelInProgress = new("gameData", "", Fate.Progress);
    static readonly Stored<int> theme = new("ThemeSelected", 0, Fate.Account);

    /// <summary>The device's own local time.</summary>
    public static DateTime Now => DateTime.SpecifyKind(Game.Current.Time.GetLocalNow().DateTime, DateTimeKind.Local);

    /// <summary>The level that is played next, counted from 0. Players see it counted from 1.</summary>
    public static int GetCurrentLevel() => level.Value;
    public static void SetLevel(int level) => GameData.level.Value = level;
    public static void IncreaseLevel() => ForceUpdateLevel(GetCurrentLevel() + 1);

    /// <summary>Goes to a level on which nothing has failed yet.</summary>
    public static void ForceUpdateLevel(int level)
    {
        failures.Value = 0;
        SetLevel(level);
    }

    public static int GetFailedOnThisLevel() => failures.Value;

    public static void FailedOnThisLevel()
    {
        if (++failures.Value == 5) ITracking.I?.TrackEvent("Fail_5_times", ("level", GetCurrentLevel() + 1));
    }

    /// <summary>The level that was left half way, in the words of whoever wrote it.</summary>
    public static string GetGameData() => levelInProgress.Value;
    public static bool HasSaveGame() => GetGameData().Length > 0;

    /// <summary>New players go straight into their first level, and whoever left one half way goes on with it.</summary>
    public static bool BeginsInLevel => (GetCurrentLevel() <= 0 && Storage.I.LostPath is null) || HasSaveGame();

    public static void SaveGame(string text) => levelInProgress.Value = text;

    public static int GetThemeSelected() => theme.Value;
    public static void SetThemeSelected(int index) => theme.Value = index;

    /// <summary>Forgets the progress made on this device, before that of another account takes its place.
    /// Switches and lessons that were given stay. The game is built anew after it.</summary>
    public static void DeleteDeviceData()
    {
        Storage.I.WipeProgress();
        SetLevel(1);
        Renewal.Begin();
    }

    /// <summary>Puts what an account holds in the place of the progress made on this device. The game is built anew after it.</summary>
    public static void TakeAccount(IReadOnlyDictionary<string, string> values)
    {
        Storage.I.TakeAccount(values);
        Renewal.Begin();
    }
}
