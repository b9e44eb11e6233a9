using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>The games of a feast: three a day, on its own table and with its own pieces.</summary>
public sealed class SpecialWeekGameModeController : TableController
{
    /// <summary>The present game costs a heart, unless it is won.</summary>
    bool isOpen;

    /// <summary>The one whose games are played.</summary>
    public SpecialWeekMasterData? Week { get; private set; }

    public static SpecialWeekGameModeController I => Game.Current.Get(() => Game.Current.Lasting.Add(new SpecialWeekGameModeController()));

    public override string ReportedAs => "special_week";
    public override string Title => Week is null ? "" : $"DAY {Data.CurrentLevel.Day + 1}";

    /// <summary>After the last game of a day the map has something to show.</summary>
    public override bool HasNext => Week is not null && Week == SpecialWeekManager.I.MasterData && Data.CurrentLevel.Game > 0;

    protected override TableTheme Theme => Week?.Type.Table ?? base.Theme;

    bool IsAtStake => isOpen && IsPlayed;

    SpecialWeekUserData Data => SpecialWeekManager.GetUserData(Week!);

    public override bool TryEnter()
    {
        Week = SpecialWeekManager.I.MasterData;
        if (Week is null || !SpecialWeekManager.IsNextLevelUnlocked(Week))
        {
            Hint.Show(Week is null ? "This week is over." : "The next game opens tomorrow.");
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
        SpecialWeekManager.I.OnClear(Week!);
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

    public override Box? BuildProgress(bool isWon) => Week is null ? null : new DayProgress(Week.Type.Art, Data, isWon);

    protected override Box? BuildSign() => new GameSign(Week!.Type.Art, Data.CurrentLevel.Game);

    protected override TableSetup NextGame()
    {
        ObjectLoader.I.InitPrefab();
        ObjectLoader.I.UpdatePrefabs(Week!.Type.Pack);
        return SpecialWeekGames.Build(Week.Type, Data);
    }
}
