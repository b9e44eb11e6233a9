using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

public sealed partial class TrackingManager
{
    public const string LevelModeGeneral = "general";
    const int MaxReportedLevel = 1000;
    /// <summary>In seconds. A win sooner after the previous one does not count.</summary>
    const float MinTimeBetweenWins = 15;

    static readonly int[] defaultWinMilestones =
        [10, 20, 30, 50, 60, 80, 100, 120, 150, 200, 300, 400, 500, 600, 700, 800, 900, 1000, 1200, 1500, 1800, 2000];

    /// <summary>Game mode of the level that was started last. Empty for the main mode.</summary>
    static readonly Stored<string> lastMode = new("lastPlayedGameMode", "", StorageScope.Device);
    /// <summary>The player's level in the main mode when the last game was started, counted from 1.</summary>
    static readonly Stored<int> lastLevel = new("lastPlayedGameLevel", 1, StorageScope.Device);

    /// <summary>Game mode of the last level started; <see cref="LevelModeGeneral"/> for the main mode and before the first level. Not
    /// saved.</summary>
    public string CurrentLevelMode { get; private set; } = LevelModeGeneral;

    /// <summary>Returns the mode of the last game ("main" for the main mode), and the player's level in the main mode.</summary>
    public static (string Mode, int Level) LastPlayedGame() =>
        lastMode.Value.Length == 0 ? ("main", GameData.LevelNumber) : (lastMode.Value, lastLevel.Value);

    /// <param name="level">The player's level in the main mode, counted from 1.</param>
    public void TrackLevelStart(string levelMode, int level, string startPlacement)
    {
        TrackAtLevel("level_start", level, ("param_placement", startPlacement), ("play_mode", levelMode),
            ("internet_connection", TimeServerManager.CheckInternetConnection() ? "online" : "offline"));
        CurrentLevelMode = levelMode;
        (lastMode.Value, lastLevel.Value) = (levelMode == LevelModeGeneral ? "" : levelMode, level);
    }

    /// <param name="reason">Why the level was not won. Ignored for a won level.</param>
    public void TrackLevelEnd(string levelMode, int level, bool success, float seconds, string reason)
    {
        (string, object?)[] parameters = [("success", success), ("play_mode", levelMode), ("param_time", seconds)];
        TrackAtLevel("level_end", level, success ? parameters : Concat(parameters, ("reason", reason)));
    }

    /// <summary>Reports the level reached by a win to the attribution service if <see cref="IUserJourney"/> counts the win. Also reports
    /// milestones.</summary>
    public void OnUserCompletedLevel(int level) =>
        Game.Current.Find<IUserJourney>()?.OnLevelEnd(level, MinTimeBetweenWins, (isAccepted, winCount) =>
        {
            if (isAccepted) TrackLevelAchieved(level + 1);
            else Log.Warn($"Level {level} rejected due to spam or error");
            var milestones = FirebaseRemoteConfigMgr.GetMileStoneLevels is { Length: > 0 } configured ? configured : defaultWinMilestones;
            if (winCount is { } count && milestones.Contains(count)) TrackLimitedEvent($"COMPLETE_LEVEL_{count}");
        });

    void TrackLevelAchieved(int reachedLevel)
    {
        if (reachedLevel <= MaxReportedLevel) TrackLimitedEvent("af_level_achieved", ("af_level", reachedLevel));
    }
}
