using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.SocialScreens;

namespace Trillium.SpecialWeek;

/// <summary>Gallery pictures of the feasts, such as Christmas.</summary>
static class SpecialWeekGallery
{
    public static void Register(Gallery gallery)
    {
        foreach (var type in SpecialWeekType.All)
        {
            var (name, date) = (type.OriginName, GetFifthDay(type));
            gallery.Add($"week-{name}", () => ShowMap(type, wins: 14, day: 4), date: date);
            gallery.Add($"week-{name}-first", () => ShowMap(type, wins: 0, day: 0), date: date);
            gallery.Add($"week-{name}-chest", () => ShowChest(type, day: 4), date: date);
            gallery.Add($"week-{name}-table", () => ShowTable(type), date: date);
        }
        gallery.Add("week-midsummer", () => ShowMap(SpecialWeekBundle.Read(SpecialWeekBundle.ExampleFolder), wins: 14, day: 4));
        var xmas = SpecialWeekType.Convert("xmas")!;
        var xmasDate = GetFifthDay(xmas);
        gallery.Add("week-xmas-late", () => ShowMap(xmas, wins: 1, day: 6), date: xmasDate);
        gallery.Add("week-xmas-tomorrow", () => ShowMap(xmas, wins: 15, day: 4), date: xmasDate);
        gallery.Add("week-xmas-over", () => ShowMap(xmas, wins: 30, day: 9), date: xmasDate);
        gallery.Add("week-xmas-free-hearts", () =>
        {
            GameData.IncreaseUnlimitHeartTime(TimeSpan.FromHours(1));
            return ShowMap(xmas, wins: 14, day: 4);
        }, date: xmasDate);
        gallery.Add("hearts-none", ShowNoHearts, date: xmasDate);
        gallery.Add("hearts-none-team", ShowNoHeartsInTeam, date: xmasDate);
        gallery.Add("week-xmas-won", () => ShowResult("Clear", wins: 2), date: xmasDate);
        gallery.Add("week-xmas-day-won", () => ShowResult("Clear", wins: 3), date: xmasDate);
        gallery.Add("week-xmas-lost", () => ShowResult("Fail", wins: 1), date: xmasDate);
        gallery.Add("week-xmas-give-up", GiveUp, date: xmasDate);
        gallery.Add("week-xmas-pause", Pause, date: xmasDate);
        gallery.AddStrip("week-day-won", 6, () => WinDay(xmas), date: xmasDate);
        gallery.AddStrip("week-midnight", 1.2f, SkipToNextDay, date: xmasDate);
    }

    static DateTime GetFifthDay(SpecialWeekType type) => type.FirstDay(2026).AddDays(4);

    /// <param name="wins">Number of games that the player has won.</param>
    /// <param name="day">Current day of the feast, counted from 0.</param>
    static IEnumerator<Wait> ShowMap(SpecialWeekType type, int wins, int day)
    {
        BoardGallery.SkipToLevel(20);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        var week = new SpecialWeekMasterData(type, TimeServerManager.I.CurrentDateTime.Date.AddDays(-day));
        for (var game = 0; game < wins; game++) SpecialWeekManager.I.OnClear(week);
        SpecialWeekManager.MarkProgressAsSeen(week);
        StateManager.I.Open(new StateSpecialWeek(week));
        yield return Wait.Seconds(1.5f);
    }

    /// <summary>Wins the last game of a day and claims the chest.</summary>
    static IEnumerator<Wait> WinDay(SpecialWeekType type)
    {
        yield return Wait.For(ShowMap(type, wins: 14, day: 6));
        StateManager.I.ExitPopUp();
        var week = new SpecialWeekMasterData(type, TimeServerManager.I.CurrentDateTime.Date.AddDays(-6));
        SpecialWeekManager.I.OnClear(week);
        StateManager.I.Open(new StateSpecialWeek(week));
        Game.Current.Scope.After(3.2f, () => StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == "CLAIM").Click());
    }

    static IEnumerator<Wait> SkipToNextDay()
    {
        var timeServer = TimeServerManager.I;
        yield return Wait.For(ShowMap(SpecialWeekType.Convert("xmas")!, wins: 15, day: 4));
        timeServer.TestOffset += TimeSpan.FromDays(1);
    }

    /// <summary>Shows the 3D table during the second game of a day.</summary>
    static IEnumerator<Wait> ShowTable(SpecialWeekType type)
    {
        BoardGallery.SkipToLevel(20);
        return StartGame(GetFifthDay(type), wins: 13);
    }

    static IEnumerator<Wait> StartGame(DateTime date, int wins)
    {
        TimeServerManager.I.TestOffset = date - TimeServerManager.I.CurrentDateTime.Date;
        for (var game = 0; game < wins; game++) SpecialWeekManager.I.OnClear(SpecialWeekManager.I.MasterData!);
        var mode = SpecialWeekGameModeController.I;
        mode.TryEnter();
        Gameplay.I.PlayGame("gallery", 0, mode);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        yield return Wait.Until(() => mode is { IsBusy: false, Level.Table.IsMoving: false });
        // Close the lesson.
        StateManager.I.ExitPopUp();
        yield return Wait.Seconds(1);
    }

    /// <summary>Wins games of the Christmas feast, and opens the popup that follows a won or lost game.</summary>
    static IEnumerator<Wait> ShowResult(string popUpName, int wins)
    {
        yield return Wait.For(StartGame(new(2026, 12, 19), wins: 0));
        for (var game = 0; game < wins; game++) SpecialWeekManager.I.OnClear(SpecialWeekManager.I.MasterData!);
        StateManager.I.LoadPopup(popUpName);
        yield return Wait.Seconds(3);
    }

    static IEnumerator<Wait> TakePiece()
    {
        yield return Wait.For(StartGame(new(2026, 12, 19), wins: 0));
        var level = SpecialWeekGameModeController.I.Level!;
        level.Tap(level.Pieces.First(piece => !piece.IsCovered));
    }

    static IEnumerator<Wait> Pause()
    {
        yield return Wait.For(TakePiece());
        Gameplay.I.ShowPausePanel();
        yield return Wait.Seconds(1.5f);
    }

    /// <summary>Loses a game, and presses the button to give it up once.</summary>
    static IEnumerator<Wait> GiveUp()
    {
        yield return Wait.For(TakePiece());
        var mode = SpecialWeekGameModeController.I;
        mode.Page.Clock.Step(mode.Page.Clock.RemainTime);
        yield return Wait.Seconds(2);
        StateManager.I.ShowingPopups[^1].Find<PushButton>("GIVE UP")!.Click();
        yield return Wait.Seconds(0.6f);
    }

    static IEnumerator<Wait> ShowNoHearts()
    {
        GameData.IncreaseHeart(-GameData.MaximumHeart);
        GameData.LastGetHeartDate = GameData.UtcNow.AddMinutes(-14);
        yield return Wait.For(ShowMap(SpecialWeekType.Convert("xmas")!, wins: 14, day: 4));
        StateManager.I.Open(new StateNoHearts());
        yield return Wait.Seconds(2);
    }

    static IEnumerator<Wait> ShowNoHeartsInTeam()
    {
        yield return Wait.For(SocialGallery.SignInWithTeam());
        yield return Wait.For(ShowNoHearts());
    }

    static IEnumerator<Wait> ShowChest(SpecialWeekType type, int day)
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateManager.I.Open(new StateSpecialWeekChest(type.Art, day));
        yield return Wait.Seconds(3);
    }
}
