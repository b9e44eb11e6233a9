using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>The games of a feast: three a day, on its own table and with its own pieces.</summary>
public sealed class SpecialWeekGameModeController : TableController
{
    /// <summary>When the game was begun that costs a heart unless it is won. Closing the window must not save it.</summary>
    static readonly Stored<DateTime> atStake = new("heartAtStake", default, Fate.Account);

    /// <summary>Where the player was last let in. Until that game begins, the present one belongs to its own week still.</summary>
    SpecialWeekMasterData? next;

    /// <summary>The one whose games are played.</summary>
    public SpecialWeekMasterData? Week { get; private set; }

    public static SpecialWeekGameModeController I => Game.Current.Get(() => Game.Current.Lasting.Add(new SpecialWeekGameModeController()));

    public override string ReportedAs => "special_week";
    public override string Title => TitleIn(Week);

    /// <summary>After the last game of a day the map has something to show.</summary>
    public override bool HasNext => Week is not null && Week == SpecialWeekManager.I.MasterData && Data.CurrentLevel.Game > 0;

    public override string? PriceOfLeaving => atStake.Exists ? "Leaving or restarting costs a heart" : null;

    protected override TableTheme Theme => Week?.Type.Table ?? base.Theme;

    SpecialWeekUserData Data => SpecialWeekManager.GetUserData(Week!);

    /// <summary>A game that was begun has ended without a win, or with the window.</summary>
    public static void PayHeart()
    {
        if (!atStake.Exists) return;
        var began = atStake.Value;
        atStake.Delete();
        var wereAllRipe = GameData.GetHeart() == GameData.MaximumHeart;
        GameData.IncreaseHeart(-1);
        if (wereAllRipe) GameData.LastGetHeartDate = began;
    }

    public override bool TryEnter()
    {
        var week = SpecialWeekManager.I.MasterData;
        if (week is null || !SpecialWeekManager.IsNextLevelUnlocked(week))
        {
            Hint.Show(week is null ? "This week is over." : "The next game opens tomorrow.");
            return false;
        }
        next = week;
        // Whoever begins a game anew has still to pay for it.
        if (GameData.IsUnlimitHeartTime() || GameData.GetHeart() > (atStake.Exists ? 1 : 0)) return true;
        StateManager.I.Open(new StateNoHearts());
        return false;
    }

    public override void LetChoose(Action begin) => StateBoosterSelection.Ask(TitleIn(next), begin);

    public override void Prepare()
    {
        Week = next;
        base.Prepare();
    }

    public override void OnWon()
    {
        atStake.Delete();
        SpecialWeekManager.I.OnClear(Week!);
    }

    public override void OnEnded() => PayHeart();

    public override Box? BuildProgress(bool isWon) => Week is null ? null : new DayProgress(Week.Type.Art, Data, isWon);

    protected override void OnBegun()
    {
        if (!GameData.IsUnlimitHeartTime()) atStake.Value = GameData.UtcNow;
    }

    protected override Box? BuildSign() => new GameSign(Week!.Type.Art, Data.CurrentLevel.Game);

    protected override TableSetup NextGame() => SpecialWeekGames.Build(Week!.Type, Data);

    static string TitleIn(SpecialWeekMasterData? week) => week is null ? "" : $"DAY {SpecialWeekManager.GetUserData(week).CurrentLevel.Day + 1}";
}
