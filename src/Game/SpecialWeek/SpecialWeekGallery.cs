using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.SocialScreens;

namespace Trillium.SpecialWeek;

/// <summary>Gallery entries of the feasts.</summary>
static class SpecialWeekGallery
{
    public static void Register(Gallery gallery)
    {
        foreach (var type in SpecialWeekType.All)
        {
            var (name, day) = (type.OriginName, GetDay(type));
            gallery.Add($"week-{name}", () => ShowMap(type, won: 14, day: 4), day: day);
            gallery.Add($"week-{name}-chest", () => ShowChest(type, day: 4), day: day);
            gallery.Add($"week-{name}-table", () => ShowTable(type), day: day);
        }
        gallery.Add("week-midsummer", () => ShowMap(SpecialWeekBundle.Read(SpecialWeekBundle.Example), won: 14, day: 4));
        var xmas = SpecialWeekType.Convert("xmas")!;
        var christmas = GetDay(xmas);
        gallery.Add("week-xmas-first", () => ShowMap(xmas, won: 0, day: 0), day: christmas);
        gallery.Add("week-xmas-late", () => ShowMap(xmas, won: 1, day: 6), day: christmas);
        gallery.Add("week-xmas-tomorrow", () => ShowMap(xmas, won: 15, day: 4), day: christmas);
        gallery.Add("week-xmas-over", () => ShowMap(xmas, won: 30, day: 9), day: christmas);
        gallery.Add("week-xmas-free-hearts", () =>
        {
            GameData.IncreaseUnlimitHeartTime(TimeSpan.FromHours(1));
            return ShowMap(xmas, won: 14, day: 4);
        }, day: christmas);
        gallery.Add("hearts-none", ShowNoHearts, day: christmas);
        gallery.Add("hearts-none-team", ShowNoHeartsInTeam, day: christmas);
        gallery.Add("week-xmas-won", () => ShowCard("Clear", won: 2), day: christmas);
        gallery.Add("week-xmas-day-won", () => ShowCard("Clear", won: 3), day: christmas);
        gallery.Add("week-xmas-lost", () => ShowCard("Fail", won: 1), day: christmas);
        gallery.AddStrip("week-day-won", 6, () => WinDay(xmas), day: christmas);
        gallery.AddStrip("week-midnight", 1.2f, WaitForMidnight, day: christmas);
    }

    /// <summary>Returns the fifth day of a feast, so that the whole game is decorated for it.</summary>
    static DateTime GetDay(SpecialWeekType type) => type.FirstDay(2026).AddDays(4);

    /// <param name="won">The games won so far.</param>
    /// <param name="day">Which day it is, counted from 0.</param>
    static IEnumerator<Wait> ShowMap(SpecialWeekType type, int won, int day)
    {
        BoardGallery.SkipToLevel(20);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        var week = new SpecialWeekMasterData(type, TimeServerManager.I.CurrentDateTime.Date.AddDays(-day));
        for (var game = 0; game < won; game++) SpecialWeekManager.I.OnClear(week);
        SpecialWeekManager.I.MarkMapAsSeen(week);
        StateManager.I.Open(new StateSpecialWeek(week));
        yield return Wait.Seconds(1.5f);
    }

    /// <summary>The last game of a day is won, and its chest is claimed.</summary>
    static IEnumerator<Wait> WinDay(SpecialWeekType type)
    {
        yield return Wait.For(ShowMap(type, won: 14, day: 6));
        StateManager.I.ExitPopUp();
        var week = new SpecialWeekMasterData(type, TimeServerManager.I.CurrentDateTime.Date.AddDays(-6));
        SpecialWeekManager.I.OnClear(week);
        StateManager.I.Open(new StateSpecialWeek(week));
        Game.Current.Scope.After(3.2f, () => StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == "CLAIM").Click());
    }

    static IEnumerator<Wait> WaitForMidnight()
    {
        var time = TimeServerManager.I;
        yield return Wait.For(ShowMap(SpecialWeekType.Convert("xmas")!, won: 15, day: 4));
        time.TestOffset += TimeSpan.FromDays(1);
    }

    /// <summary>The second game of a day in the feast's own week.</summary>
    static IEnumerator<Wait> ShowTable(SpecialWeekType type)
    {
        BoardGallery.SkipToLevel(20);
        return Play(GetDay(type), won: 13);
    }

    static IEnumerator<Wait> Play(DateTime day, int won)
    {
        TimeServerManager.I.TestOffset = day - TimeServerManager.I.CurrentDateTime.Date;
        for (var game = 0; game < won; game++) SpecialWeekManager.I.OnClear(SpecialWeekManager.I.MasterData!);
        var mode = SpecialWeekGameModeController.I;
        mode.TryEnter();
        Gameplay.I.PlayGame("gallery", 0, mode);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        yield return Wait.Until(() => mode is { IsBusy: false, Level.Table.IsMoving: false });
        // Close the lesson.
        StateManager.I.ExitPopUp();
        yield return Wait.Seconds(1);
    }

    /// <summary>Wins games of a feast, and shows a card that follows a game.</summary>
    static IEnumerator<Wait> ShowCard(string card, int won)
    {
        yield return Wait.For(Play(new(2026, 12, 19), won: 0));
        for (var game = 0; game < won; game++) SpecialWeekManager.I.OnClear(SpecialWeekManager.I.MasterData!);
        StateManager.I.LoadPopup(card);
        yield return Wait.Seconds(3);
    }

    static IEnumerator<Wait> ShowNoHearts()
    {
        GameData.IncreaseHeart(-GameData.MaximumHeart);
        GameData.LastGetHeartDate = GameData.UtcNow.AddMinutes(-14);
        yield return Wait.For(ShowMap(SpecialWeekType.Convert("xmas")!, won: 14, day: 4));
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
