using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>The game mode of a feast such as Christmas.</summary>
public sealed class SpecialWeekGameModeController : TableController
{
    /// <summary>Time of the first move in a game that costs a heart unless it is won. Stored, so that players cannot save the heart by closing the
    /// window.</summary>
    static readonly Stored<DateTime> heartAtStakeSince = new("heartAtStake", default, StorageScope.Account);

    /// <summary>The feast of the next game. The current game may still belong to another feast.</summary>
    SpecialWeekMasterData? weekOfNextGame;

    /// <summary>The feast of the current or last game.</summary>
    public SpecialWeekMasterData? Week { get; private set; }

    public static SpecialWeekGameModeController I => Game.Current.Get(() => Game.Current.Persistent.Add(new SpecialWeekGameModeController()));

    public override string AnalyticsName => "special_week";
    public override string Title => GetTitle(Week);

    /// <summary>After the last game of a day the player returns to the map, which shows the chest.</summary>
    public override bool HasNextLevel =>
        Week is not null && Week == SpecialWeekManager.I.MasterData && Progress.CurrentLevel.Game > 0 && SpecialWeekManager.IsNextLevelUnlocked(Week)
        && HasHeart;

    /// <summary>Whether the current game costs a heart unless it is won.</summary>
    public bool IsHeartAtStake => heartAtStakeSince.Exists;

    /// <summary>Also mentions the window, because only ordinary levels continue after it was closed.</summary>
    public override string LeaveWarning => $"HOME, RESTART and closing the window give up this game{(IsHeartAtStake ? " and cost a heart" : "")}";

    protected override TableTheme Theme => Week?.Type.Theme ?? base.Theme;

    /// <summary>Number of hearts for other games. If a game is being restarted, its heart has not been taken yet.</summary>
    public static int SpareHeartCount => GameData.GetHeart() - (heartAtStakeSince.Exists ? 1 : 0);

    static bool HasHeart => GameData.HasUnlimitedHearts() || SpareHeartCount > 0;

    SpecialWeekUserData Progress => SpecialWeekManager.GetUserData(Week!);

    /// <summary>Takes the heart for a game in which the player made a move but did not win. Returns whether they have fewer hearts now: another may
    /// have ripened since that move.</summary>
    public static bool TakeHeartAtStake()
    {
        if (!heartAtStakeSince.Exists) return false;
        var (firstMoveTime, previousCount) = (heartAtStakeSince.Value, GameData.GetHeart());
        heartAtStakeSince.Delete();
        GameData.IncreaseHeart(-1);
        if (previousCount == GameData.MaximumHeart) GameData.LastGetHeartDate = firstMoveTime;
        return GameData.GetHeart() < previousCount;
    }

    /// <summary>Selects the current feast for the next game. If no game can be started now, tells the player why and returns false.</summary>
    public bool TryEnter()
    {
        var week = SpecialWeekManager.I.MasterData;
        if (week is null || !SpecialWeekManager.IsNextLevelUnlocked(week))
        {
            Toast.Show(week is null ? "This feast is over" : "The next game opens tomorrow");
            return false;
        }
        weekOfNextGame = week;
        if (HasHeart) return true;
        StateManager.I.Open(new StateNoHearts());
        return false;
    }

    public override void Enter(Action begin)
    {
        if (TryEnter()) StateBoosterSelection.ShowOrStartGame(GetTitle(weekOfNextGame), begin);
    }

    public override void Prepare()
    {
        Week = weekOfNextGame;
        base.Prepare();
    }

    public override void OnWon()
    {
        heartAtStakeSince.Delete();
        SpecialWeekManager.I.OnClear(Week!);
    }

    public override void OnEnded() => TakeHeartAtStake();

    public override Box? BuildProgress(bool isWon) => Week is null ? null : new DayProgress(Week.Type.Art, Progress, isWon);

    protected override void OnBegun()
    {
        if (!GameData.HasUnlimitedHearts()) heartAtStakeSince.Value = GameData.UtcNow;
    }

    protected override Box? BuildSign() => new GameSign(Week!.Type.Art, Progress.CurrentLevel.Game);

    protected override TableSetup CreateNextSetup() => SpecialWeekGames.Build(Week!.Type, Progress);

    static string GetTitle(SpecialWeekMasterData? week) => week is null ? "" : $"DAY {SpecialWeekManager.GetUserData(week).CurrentLevel.Day + 1}";
}
