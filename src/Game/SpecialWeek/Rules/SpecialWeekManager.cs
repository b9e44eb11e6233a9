using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>Determines the current feast, such as Christmas, and stores the player's progress in it.</summary>
public sealed class SpecialWeekManager
{
    const string UserDataKey = "special_week_user_data";

    /// <summary>The setting that defined the last feast. A feast can be played to its end, even if the settings no longer contain it.</summary>
    static readonly Stored<string> lastSetting = new("special_week_master_data", "", StorageScope.Device);

    /// <summary>Progress saved by previous versions, which stored only that of the latest feast.</summary>
    static readonly Stored<SpecialWeekUserData> legacyData = new(UserDataKey, new(), StorageScope.Account, SpecialWeekJson.Default);

    /// <summary>The progress that the player last saw, saved by previous versions. Missing if they saw all.</summary>
    static readonly Stored<SpecialWeekUserData> legacySeenProgress = new("special_week_seen", new(), StorageScope.Account, SpecialWeekJson.Default);

    readonly Dictionary<(string Setting, IReadOnlyDictionary<string, SpecialWeekType> AdditionalFeasts), SpecialWeekMasterData?> parsedSettings = [];

    public static SpecialWeekManager I => Game.Current.Get(() => new SpecialWeekManager());

    /// <summary>The feast that takes place now; null if there is none or the date is not known yet.</summary>
    public SpecialWeekMasterData? MasterData =>
        TimeServerManager.I.KnownDateTime is { } now && SelectWeek(now) is { } week && week.IsOpening(now) ? week : null;

    /// <summary>Whether the player's level is too low for the feast.</summary>
    public static bool IsNotEnoughLevel(SpecialWeekMasterData week) => GameData.LevelNumber < week.RequiredLevel;

    /// <summary>Loads the additional feasts in the settings and in <see cref="lastSetting"/>.</summary>
    public static void FetchBundle()
    {
        var setting = FirebaseRemoteConfigMgr.SpecialWeek;
        // Log mistakes at the start, not only when the home screen opens.
        I.Read(setting);
        SpecialWeekBundleManager.I.Fetch(setting, lastSetting.Value);
    }

    /// <summary>Returns the number of games that the player can still win today.</summary>
    public static int GetGamesLeftToday(SpecialWeekMasterData week) =>
        Math.Max(0, week.HighestLevelUnlockedToDay(TimeServerManager.I.CurrentDateTime) + 1 - GetUserData(week).CurrentProgressLevel);

    public static bool IsNextLevelUnlocked(SpecialWeekMasterData week) => GetGamesLeftToday(week) > 0;

    public static SpecialWeekUserData GetUserData(SpecialWeekMasterData week)
    {
        var progress = GetStoredData(week.StartDateString) is { Exists: true } storedData ? storedData.Value
            : legacyData.Value.IsMatchWithMasterData(week) ? legacyData.Value
            : new() { Type = week.Type.OriginName, StartDate = week.StartDateString };
        return progress.SeenProgressLevel is null && legacySeenProgress.Value.IsMatchWithMasterData(week)
            ? progress with { SeenProgressLevel = legacySeenProgress.Value.CurrentProgressLevel } : progress;
    }

    /// <summary>The feast in which the player has completed a day without seeing the chest; null if there is none. It may be over.</summary>
    public SpecialWeekMasterData? WeekWithUnseenChest =>
        FeastCalendar.GetRecentFeasts(TimeServerManager.I.CurrentDateTime).Prepend(Read(lastSetting.Value)).Prepend(MasterData).FirstOrDefault(week =>
            week is not null && GetUserData(week) is var progress && progress.Seen.CurrentLevel.Day < progress.CurrentLevel.Day);

    /// <summary>Call this when the map has shown the current progress.</summary>
    public static void MarkProgressAsSeen(SpecialWeekMasterData week)
    {
        var progress = GetUserData(week);
        if (progress.SeenProgressLevel < progress.CurrentProgressLevel)
            GetStoredData(week.StartDateString).Value = progress with { SeenProgressLevel = progress.CurrentProgressLevel };
    }

    /// <summary>Saves a won game. The last one of a day also grants the rewards in the day's chest.</summary>
    public void OnClear(SpecialWeekMasterData week)
    {
        var progress = GetUserData(week);
        progress = progress with
        {
            CurrentProgressLevel = progress.CurrentProgressLevel + 1,
            SeenProgressLevel = progress.Seen.CurrentProgressLevel,
            StartObjectIndex = progress.StartObjectIndex + SpecialWeekGames.Build(week.Type, progress).Triples * 3 / 4,
        };
        var (nextDay, nextGame) = progress.CurrentLevel;
        if (nextGame == 0 && !progress.CheckClaimedReward(nextDay - 1))
        {
            progress = progress with { ClaimedReward = progress.ClaimedReward | 1ul << (nextDay - 1) };
            foreach (var reward in SpecialWeekChest.GetRewards(nextDay - 1)) reward.Grant("special_week");
        }
        GetStoredData(week.StartDateString).Value = progress;
    }

    /// <summary>Each feast has its own data, because a wrong clock or another device may already have begun a different one.</summary>
    static Stored<SpecialWeekUserData> GetStoredData(string startDate) =>
        new($"{UserDataKey} {startDate}", new(), StorageScope.Account, SpecialWeekJson.Default);

    SpecialWeekMasterData? Read(string setting)
    {
        var additionalFeasts = SpecialWeekBundleManager.I.Feasts;
        return parsedSettings.TryGetValue((setting, additionalFeasts), out var week) ? week
            : parsedSettings[(setting, additionalFeasts)] = SpecialWeekMasterData.Read(setting, additionalFeasts.GetValueOrDefault);
    }

    /// <summary>Returns the current feast from the settings, or else from the calendar; null if there is none. Also updates
    /// <see cref="lastSetting"/>.</summary>
    SpecialWeekMasterData? SelectWeek(DateTime now)
    {
        var setting = FirebaseRemoteConfigMgr.SpecialWeek;
        var (configuredWeek, storedWeek) = (Read(setting), Read(lastSetting.Value));
        if (configuredWeek is not null && (configuredWeek.IsOpening(now) || configuredWeek.StartDate == storedWeek?.StartDate))
        {
            if (lastSetting.Value != setting) lastSetting.Value = setting;
            storedWeek = configuredWeek;
        }
        return storedWeek?.IsOpening(now) == true ? storedWeek : FeastCalendar.Find(now);
    }
}
