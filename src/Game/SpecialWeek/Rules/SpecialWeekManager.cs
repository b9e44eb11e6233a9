using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>Knows which week is on and how far the player has come in it, and pays its chests.</summary>
public sealed class SpecialWeekManager
{
    const string UserDataKey = "special_week_user_data";

    /// <summary>The last week that the settings told. It is played to its end, also when they no longer tell it.</summary>
    static readonly Stored<string> told = new("special_week_master_data", "", Fate.Device);

    /// <summary>Earlier versions have kept the last week alone.</summary>
    static readonly Stored<SpecialWeekUserData> earlier = new(UserDataKey, new(), Fate.Account, SpecialWeekJson.Default);

    /// <summary>What the settings said last, and what it means.</summary>
    readonly Dictionary<(string Setting, SpecialWeekType? Arrived), SpecialWeekMasterData?> known = [];

    /// <summary>Before the first game that was won since the player saw the map.</summary>
    SpecialWeekUserData? seen;

    public static SpecialWeekManager I => Game.Current.Get(() => new SpecialWeekManager());

    /// <summary>The week that is on; null for none, and as long as nobody knows what day it is.</summary>
    public SpecialWeekMasterData? MasterData => TimeServerManager.I.Known is { } now && Find(now) is { } week && week.IsOpening(now) ? week : null;

    public static bool IsNotEnoughLevel(SpecialWeekMasterData week) => GameData.GetCurrentLevel() + 1 < week.RequiredLevel;

    /// <summary>The settings were fetched. A feast that the game does not have comes from where they say,
    /// also one that is only played to its end.</summary>
    public static void FetchBundle() => SpecialWeekBundleManager.I.Fetch(
        SpecialWeekMasterData.LocationIn(FirebaseRemoteConfigMgr.SpecialWeek) is { Length: > 0 } location ? location
            : SpecialWeekMasterData.LocationIn(told.Value));

    /// <summary>How many games the player may still play today.</summary>
    public static int GamesOfToday(SpecialWeekMasterData week) =>
        Math.Max(0, week.HighestLevelUnlockedToDay(TimeServerManager.I.CurrentDateTime) + 1 - GetUserData(week).CurrentProgressLevel);

    public static bool IsNextLevelUnlocked(SpecialWeekMasterData week) => GamesOfToday(week) > 0;

    public static SpecialWeekUserData GetUserData(SpecialWeekMasterData week)
    {
        if (DataOf(week.StartDateString) is { Exists: true } own) return own.Value;
        return earlier.Value.IsMatchWithMasterData(week) ? earlier.Value : new() { Type = week.Type.OriginName, StartDate = week.StartDateString };
    }

    /// <summary>Whether a chest was paid since the player last saw the map.</summary>
    public bool HasChestToShow(SpecialWeekMasterData week) =>
        seen?.IsMatchWithMasterData(week) == true && seen.CurrentLevel.Day < GetUserData(week).CurrentLevel.Day;

    /// <summary>Answers how far the player had come when they last saw the map. They see it now.</summary>
    public SpecialWeekUserData LookAtMap(SpecialWeekMasterData week)
    {
        var former = seen?.IsMatchWithMasterData(week) == true ? seen : GetUserData(week);
        seen = null;
        return former;
    }

    /// <summary>Books a won game. The third one of a day pays its chest in the same step.</summary>
    public void OnClear(SpecialWeekMasterData week)
    {
        var data = GetUserData(week);
        if (seen?.IsMatchWithMasterData(week) != true) seen = data;
        data = data with
        {
            CurrentProgressLevel = data.CurrentProgressLevel + 1,
            StartObjectIndex = data.StartObjectIndex + SpecialWeekGames.Build(week.Type, data).Triples * 3 / 4,
        };
        var (day, game) = data.CurrentLevel;
        if (game == 0 && !data.CheckClaimedReward(day - 1))
        {
            data = data with { ClaimedReward = data.ClaimedReward | 1ul << (day - 1) };
            foreach (var reward in SpecialWeekChest.RewardsOf(day - 1)) reward.Grant("special_week");
        }
        DataOf(week.StartDateString).Value = data;
    }

    /// <summary>Each week has its own: a clock that went wrong, or another device, may have led to another feast already.</summary>
    static Stored<SpecialWeekUserData> DataOf(string startDate) => new($"{UserDataKey} {startDate}", new(), Fate.Account, SpecialWeekJson.Default);

    SpecialWeekMasterData? Read(string setting)
    {
        var arrived = SpecialWeekBundleManager.I.Arrived;
        return known.TryGetValue((setting, arrived), out var week) ? week : known[(setting, arrived)] = SpecialWeekMasterData.Read(setting, arrived);
    }

    /// <summary>What the settings say, while that is on; else what the calendar does.</summary>
    SpecialWeekMasterData? Find(DateTime now)
    {
        var setting = FirebaseRemoteConfigMgr.SpecialWeek;
        var (set, last) = (Read(setting), Read(told.Value));
        if (set is not null && (set.IsOpening(now) || set.StartDate == last?.StartDate))
        {
            if (told.Value != setting) told.Value = setting;
            last = set;
        }
        return last?.IsOpening(now) == true ? last : FeastCalendar.Find(now);
    }
}
