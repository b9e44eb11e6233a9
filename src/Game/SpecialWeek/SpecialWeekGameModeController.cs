using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>The games of a feast: three a day, on its own table and with its own pieces.</summary>
public sealed class SpecialWeekGameModeController : TableController
{
    SpecialWeekMasterData? week;

    /// <summary>The present game costs a heart, unless it is won.</summary>
    bool isOpen;

    public static SpecialWeekGameModeController I => Game.Current.Get(() => Game.Current.Lasting.Add(new SpecialWeekGameModeController()));

    public override string ReportedAs => "special_week";
    public override string Title => week is null ? "" : $"DAY {Data.CurrentLevel.Day + 1}";

    /// <summary>After the last game of a day the map has something to show.</summary>
    public override bool HasNext => week is not null && week == SpecialWeekManager.I.MasterData && Data.CurrentLevel.Game > 0;

    protected override TableTheme Theme => week?.Type.Table ?? base.Theme;

    bool IsAtStake => isOpen && IsPlayed;

    SpecialWeekUserData Data => SpecialWeekManager.GetUserData(week!);

    public override bool TryEnter()
    {
        week = SpecialWeekManager.I.MasterData;
        if (week is null || !SpecialWeekManager.IsNextLevelUnlocked(week))
        {
            Hint.Show(week is null ? "This week is over." : "The next game opens tomorrow.");
            return false;
        }
        // Whoever begins a game anew has still to pay for it.
        if (GameData.IsUnlimitHeartTime() || GameData.GetHeart() > (IsAtStake ? 1 : 0)) return true;
        StateManager.I.Open(new StateNoHearts());
        return false;
    }

    public override bool Load() => isOpen = base.Load();

    public override void OnWon()
    {
        isOpen = false;
        SpecialWeekManager.I.OnClear(week!);
    }

    public override void OnEnded()
    {
        if (IsAtStake && !GameData.IsUnlimitHeartTime())
        {
            GameData.IncreaseHeart(-1);
            // From now on the next one grows.
            GameData.GetHeart();
        }
        isOpen = false;
    }

    public override Box? BuildProgress(bool isWon) => week is null ? null : new DayProgress(week.Type.Art, Data, isWon);

    protected override Box? BuildSign() => new GameSign(week!.Type.Art, Data.CurrentLevel.Game);

    protected override TableSetup NextGame()
    {
        ObjectLoader.I.InitPrefab();
        ObjectLoader.I.UpdatePrefabs(week!.Type.Pack);
        return SpecialWeekGames.Build(week.Type, Data);
    }
}
