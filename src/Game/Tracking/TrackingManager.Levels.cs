using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

public sealed partial class TrackingManager
{
    public const string LevelModeGeneral = "general";
    const int MaxLevelTracking = 1000;
    /// <summary>In seconds. A level won sooner after the previous one does not count.</summary>
    const float MinTimeBetweenLevels = 15;

    static readonly int[] milestoneLevels =
        [10, 20, 30, 50, 60, 80, 100, 120, 150, 200, 300, 400, 500, 600, 700, 800, 900, 1000, 1200, 1500, 1800, 2000];

    /// <summary>The mode of the last level; empty for the main levels.</summary>
    static readonly Stored<string> lastMode = new("lastPlayedGameMode", "", StorageScope.Device);
    static readonly Stored<int> lastLevel = new("lastPlayedGameLevel", 1, StorageScope.Device);

    /// <summary>The mode of the last started level.</summary>
    public string CurrentLevelMode { get; private set; } = LevelModeGeneral;

    /// <summary>Returns the mode ("main" for the main levels) and number of the last level, even if it was played before a restart.</summary>
    public static (string Mode, int Level) LastPlayedGame() =>
        lastMode.Value.Length == 0 ? ("main", GameData.GetCurrentLevel() + 1) : (lastMode.Value, lastLevel.Value);

    /// <param name="level">Counted from 1.</param>
    public void TrackLevelStart(string levelMode, int level, string placement)
    {
        TrackAtLevel("level_start", level, ("param_placement", placement), ("play_mode", levelMode),
            ("internet_connection", TimeServerManager.CheckInternetConnection() ? "online" : "offline"));
        CurrentLevelMode = levelMode;
        (lastMode.Value, lastLevel.Value) = (levelMode == LevelModeGeneral ? "" : levelMode, level);
    }

    /// <param name="placement">Reason for a loss; not reported for a won level.</param>
    public void TrackLevelEnd(string levelMode, int level, bool success, float time, string placement)
    {
        (string, object?)[] parameters = [("success", success), ("play_mode", levelMode), ("param_time", time)];
        TrackAtLevel("level_end", level, success ? parameters : Concat(parameters, ("reason", placement)));
    }

    /// <summary>Reports a won level to the attribution service if <see cref="IUserJourney"/> counts it.</summary>
    public void OnUserCompletedLevel(int level) =>
        Game.Current.Find<IUserJourney>()?.OnLevelEnd(level, MinTimeBetweenLevels, (isAccepted, levelCount) =>
        {
            if (isAccepted) TrackLevelAchieved(level + 1);
            else Log.Warn($"Level {level} rejected due to spam or error");
            var milestones = FirebaseRemoteConfigMgr.GetMileStoneLevels is { Length: > 0 } configured ? configured : milestoneLevels;
            if (levelCount is { } count && milestones.Contains(count)) TrackLimitedEvent($"COMPLETE_LEVEL_{count}");
        });

    void TrackLevelAchieved(int level)
    {
        if (level <= MaxLevelTracking) TrackLimitedEvent("af_level_achieved", ("af_level", level));
    }
}
