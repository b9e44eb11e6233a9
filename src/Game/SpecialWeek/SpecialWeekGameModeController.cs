using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>The games of a feast: three a day, on its own table and with its own pieces.</summary>
public sealed class SpecialWeekGameModeController : TableController
{
    SpecialWeekMasterData? week;

    public static SpecialWeekGameModeController I => Game.Current.Get(() => Game.Current.Lasting.Add(new SpecialWeekGameModeController()));

    public override string ReportedAs => "special_week";
    public override string Title => week is null ? "" : $"DAY {Data.CurrentLevel.Day + 1}";

    /// <summary>After the last game of a day the map has something to show.</summary>
    public override bool HasNext => week is not null && week == SpecialWeekManager.I.MasterData && Data.CurrentLevel.Game > 0;

    SpecialWeekUserData Data => SpecialWeekManager.GetUserData(week!);

    public override bool TryEnter()
    {
        week = SpecialWeekManager.I.MasterData;
        if (week is not null && SpecialWeekManager.IsNextLevelUnlocked(week)) return true;
        Hint.Show(week is null ? "This week is over." : "The next game opens tomorrow.");
        return false;
    }

    public override void OnWon() => SpecialWeekManager.I.OnClear(week!);

    public override Box? BuildProgress(bool isWon) => week is null ? null : new DayProgress(week.Type.Art, Data, isWon);

    protected override TableSetup NextGame()
    {
        ObjectLoader.I.InitPrefab();
        ObjectLoader.I.UpdatePrefabs(week!.Type.Pack);
        return SpecialWeekGames.Build(week.Type, Data);
    }
}
