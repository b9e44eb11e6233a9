using System.Diagnostics;
using Raylib_cs;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Visits the pages of the home screen and a level. Counts the frames with missing pictures, and measures how soon a page moves after a
/// click.</summary>
sealed class PixelTour() : WindowedGame(LevelIndex)
{
    const int LevelIndex = 30, Rounds = 2;
    const float PageWidth = 1080;

    static readonly TabType[] tabs =
    [
        TabType.Guild, TabType.LeaderBoard, TabType.Guild, TabType.Home, TabType.Collection, TabType.Shop, TabType.Collection, TabType.Home,
        TabType.LeaderBoard, TabType.Shop, TabType.Home,
    ];

    long lastFrame;
    int incompleteFrameCount;
    double maxResponseMilliseconds;

    public static IEnumerable<Metric> Run()
    {
        foreach (var isBusy in new[] { false, true })
        {
            var nameSuffix = isBusy ? " with all cores busy" : "";
            List<Process> busyProcesses = isBusy ? [.. Enumerable.Range(0, Environment.ProcessorCount).Select(_ => BenchProcess.Start("work"))] : [];
            var figures = BenchProcess.Run("tour");
            foreach (var busyProcess in busyProcesses) busyProcess.Kill();
            yield return Metric.AtMost($"pixels: frames with gaps on a tour{nameSuffix}", figures[0], 0);
            yield return Metric.AtMost($"pixels: ms until a tapped page moves{nameSuffix}", figures[1], isBusy ? 300 : 100);
            if (!isBusy) yield return Metric.AtMost("pixels: MB at home after a tour", figures[2], 350);
        }
    }

    public static int RunTask(string[] args)
    {
        using var tour = new PixelTour();
        tour.VisitScreens();
        return BenchProcess.Report(tour.incompleteFrameCount, tour.maxResponseMilliseconds, Environment.WorkingSet >> 20);
    }

    /// <summary>Keeps a core busy until the process is killed.</summary>
    public static int KeepCoreBusy(string[] args)
    {
        while (true) Thread.SpinWait(1000);
    }

    public override void PlayUntil(Func<bool> condition) => base.PlayUntil(() =>
    {
        if (lastFrame != (lastFrame = Game.Current.Clock.Frame) && Window.HasMissingTexture && !IsCovered) incompleteFrameCount++;
        return condition();
    });

    void VisitScreens()
    {
        Raylib.SetWindowFocused();
        WaitForHome();
        for (var round = 0; round < Rounds; round++)
        {
            foreach (var tab in tabs) OpenTab(tab);
            foreach (var button in StateHome.I.Pages.FindAll<MainPage>()[0].FindAll<Control>()) OpenAndClose(button);
            EnterLevel();
            TakeMatchingTiles(GameController.I.Level!);
            Play(2);
            Gameplay.I.OnBackToHome();
            WaitForHome();
            ClosePopUps();
        }
        Play(12);
    }

    void OpenTab(TabType tab)
    {
        var pageStrip = StateHome.I.Pages.Find<Box>("strip")!;
        var startX = pageStrip.X;
        Click(StateHome.I.Pages.GetTab(tab));
        var watch = Stopwatch.StartNew();
        PlayUntil(() => pageStrip.X != startX);
        maxResponseMilliseconds = Math.Max(maxResponseMilliseconds, watch.Elapsed.TotalMilliseconds);
        PlayUntil(() => pageStrip.X == -(int)tab * PageWidth);
        Play(0.5);
        ClosePopUps();
    }

    /// <summary>Takes up to three free tiles of the most frequent kind.</summary>
    void TakeMatchingTiles(LevelController level)
    {
        var matchingTiles = level.FreeTiles.GroupBy(tile => tile.Kind).MaxBy(matchingTiles => matchingTiles.Count())!;
        foreach (var tile in matchingTiles.Take(3).ToList())
        {
            Click(tile);
            Play(0.3);
        }
    }

    /// <summary>Closes all popups, including those that open automatically meanwhile.</summary>
    void ClosePopUps()
    {
        while (StateManager.I.IsPopUpShowing || StateManager.I.IsInputBlocked)
        {
            Play(1);
            StateManager.I.ExitPopUpAll();
            Play(0.5);
        }
    }

    /// <summary>Clicks a button and closes what it opens. Skips the play button, and buttons that cannot be clicked.</summary>
    void OpenAndClose(Control button)
    {
        if (!button.IsActive || button == StateHome.I.PlayButton || Game.Current.Pointers.HitTest(button.CanvasArea.Center) != button) return;
        Click(button);
        Play(0.5);
        ClosePopUps();
        if (StateHome.I.Pages.Current != TabType.Home) OpenTab(TabType.Home);
    }

    void Click(Visual visual)
    {
        Mouse.SetLeftButton(visual.CanvasArea.Center, isDown: true);
        Play(0.05);
        Mouse.SetLeftButton(visual.CanvasArea.Center, isDown: false);
    }

    /// <summary>Whether the splash screen or the petals between two screens hide everything else.</summary>
    static bool IsCovered =>
        Game.Current.Root.Find<Splash>() is { Alpha: 1 } || Game.Current.Root.FindAll<PetalTransition>().Any(petals => petals.IsClosed);
}
