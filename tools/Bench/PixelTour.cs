using System.Diagnostics;
using Raylib_cs;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Visits all tabs, the popups of the home screen and a level, twice and with real clicks. Counts the frames in which something visible is
/// not drawn yet, and measures the time between tapping a tab and the page's first movement.</summary>
sealed class PixelTour() : WindowedGame(Level)
{
    const int Level = 30, Rounds = 2;
    const float PageWidth = 1080;

    static readonly TabType[] tabs =
    [
        TabType.Guild, TabType.LeaderBoard, TabType.Guild, TabType.Home, TabType.Collection, TabType.Shop, TabType.Collection, TabType.Home,
        TabType.LeaderBoard, TabType.Shop, TabType.Home,
    ];

    long lastFrame;
    int gaps;
    double maxWait;

    public static IEnumerable<Measure> Run()
    {
        foreach (var isBusy in new[] { false, true })
        {
            var when = isBusy ? " with all cores busy" : "";
            List<Process> others = isBusy ? [.. Enumerable.Range(0, Environment.ProcessorCount).Select(_ => BenchProcess.Start("work"))] : [];
            var figures = BenchProcess.Run("tour");
            foreach (var other in others) other.Kill();
            yield return Measure.AtMost($"pixels: frames with gaps on a tour{when}", figures[0], 0);
            yield return Measure.AtMost($"pixels: ms until a tapped page moves{when}", figures[1], isBusy ? 300 : 100);
            if (!isBusy) yield return Measure.AtMost("pixels: MB at home after a tour", figures[2], 350);
        }
    }

    public static int RunTask(string[] args)
    {
        using var tour = new PixelTour();
        tour.Visit();
        return BenchProcess.Report(tour.gaps, tour.maxWait, Environment.WorkingSet >> 20);
    }

    /// <summary>Keeps a core busy until the process is killed.</summary>
    public static int KeepCoreBusy(string[] args)
    {
        while (true) Thread.SpinWait(1000);
    }

    public override void PlayUntil(Func<bool> condition) => base.PlayUntil(() =>
    {
        if (lastFrame != (lastFrame = Game.Current.Clock.Frame) && Window.HasMissingTexture && !IsCovered) gaps++;
        return condition();
    });

    void Visit()
    {
        Raylib.SetWindowFocused();
        GoHome();
        for (var round = 0; round < Rounds; round++)
        {
            foreach (var tab in tabs) OpenTab(tab);
            foreach (var button in StateHome.I.Pages.FindAll<MainPage>()[0].FindAll<Control>()) Open(button);
            EnterLevel();
            Match(GameController.I.Level!);
            Play(2);
            Gameplay.I.OnBackToHome();
            GoHome();
            ClosePopUps();
        }
        Play(12);
    }

    void OpenTab(TabType tab)
    {
        var strip = StateHome.I.Pages.Find<Box>("strip")!;
        var start = strip.X;
        Click(StateHome.I.Pages.GetTab(tab));
        var watch = Stopwatch.StartNew();
        PlayUntil(() => strip.X != start);
        maxWait = Math.Max(maxWait, watch.Elapsed.TotalMilliseconds);
        PlayUntil(() => strip.X == -(int)tab * PageWidth);
        Play(0.5);
        ClosePopUps();
    }

    /// <summary>Takes up to three free tiles of the most frequent kind.</summary>
    void Match(LevelController level)
    {
        var kind = level.FreeTiles.GroupBy(tile => tile.Kind).MaxBy(kind => kind.Count())!;
        foreach (var tile in kind.Take(3).ToList())
        {
            Click(tile);
            Play(0.3);
        }
    }

    /// <summary>Closes all popups. Some open automatically.</summary>
    void ClosePopUps()
    {
        while (StateManager.I.IsPopUpShowing || StateManager.I.IsInputBlocked)
        {
            Play(1);
            StateManager.I.ExitPopUpAll();
            Play(0.5);
        }
    }

    /// <summary>Clicks a button, and closes what it opens.</summary>
    void Open(Control button)
    {
        if (!button.IsActive || button == StateHome.I.PlayButton || Game.Current.Pointers.HitTest(button.CanvasArea.Center) != button) return;
        Click(button);
        Play(0.5);
        ClosePopUps();
        if (StateHome.I.Pages.Current != TabType.Home) OpenTab(TabType.Home);
    }

    void Click(Visual visual)
    {
        Mouse.Press(visual.CanvasArea.Center, isDown: true);
        Play(0.05);
        Mouse.Press(visual.CanvasArea.Center, isDown: false);
    }

    /// <summary>Whether the splash screen or the closed petals hide everything else.</summary>
    static bool IsCovered =>
        Game.Current.Root.Find<Splash>() is { Alpha: 1 } || Game.Current.Root.FindAll<PetalTransition>().Any(petals => petals.IsClosed);
}
