using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

public sealed partial class TrackingManager
{
    public const string LevelModeGeneral = "general";
    const int MaxLevelTracking = 1000;
    /// <summary>Nobody wins two levels faster than this.</summary>
    const float TimeBetweenLevels = 15;

    static readonly int[] milestoneLevels =
        [10, 20, 30, 50, 60, 80, 100, 120, 150, 200, 300, 400, 500, 600, 700, 800, 900, 1000, 1200, 1500, 1800, 2000];

    /// <summary>What was played last beside the road, unless that came after it.</summary>
    static readonly Stored<string> lastMode = new("lastPlayedGameMode", "", Fate.Device);
    static readonly Stored<int> lastLevel = new("lastPlayedGameLevel", 1, Fate.Device);

    /// <summary>The mode of the level that was started last.</summary>
    public string CurrentLevelMode { get; private set; } = LevelModeGeneral;

    /// <summary>The mode and the level that were played last, also before this run; "main" is the road.</summary>
    public static (string Mode, int Level) LastPlayedGame() =>
        lastMode.Value.Length == 0 ? ("main", GameData.GetCurrentLevel() + 1) : (lastMode.Value, lastLevel.Value);

    /// <param name="level">As the player sees it, from 1.</param>
    public void TrackLevelStart(string levelMode, int level, string placement)
    {
        TrackAtLevel("level_start", level, ("param_placement", placement), ("play_mode", levelMode),
            ("internet_connection", TimeServerManager.CheckInternetConnection() ? "online" : "offline"));
        CurrentLevelMode = levelMode;
        (lastMode.Value, lastLevel.Value) = (levelMode == LevelModeGeneral ? "" : levelMode, level);
    }

    /// <param name="placement">Why it was lost; not noted for a level that was won.</param>
    public void TrackLevelEnd(string levelMode, int level, bool success, float time, string placement)
    {
        (string, object?)[] end = [("success", success), ("play_mode", levelMode), ("param_time", time)];
        TrackAtLevel("level_end", level, success ? end : Join(end, ("reason", placement)));
    }

    /// <summary>A level was won. What the attribution is told of it depends on what counts in the player's journey.</summary>
    public void OnUserCompletedLevel(int level) =>
        Game.Current.Find<IUserJourney>()?.OnLevelEnd(level, TimeBetweenLevels, (isAccepted, levelCount) =>
        {
            if (isAccepted) TrackLevelAchieved(level + 1);
            else Log.Warn($"Level {level} rejected due to spam or error");
            var milestones = FirebaseRemoteConfigMgr.GetMileStoneLevels is { Length: > 0 } own ? own : milestoneLevels;
            if (levelCount is { } count && milestones.Contains(count)) TrackLimitedEvent($"COMPLETE_LEVEL_{count}");
        });

    void TrackLevelAchieved(int level)
    {
        if (level <= MaxLevelTracking) TrackLimitedEvent("af_level_achieved", ("af_level", level));
    }
}
