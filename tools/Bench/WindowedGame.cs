using System.Diagnostics;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Tracking;

namespace Trillium.Tools;

/// <summary>Runs the complete game with window, sound and splash screen, but with temporary data.</summary>
class WindowedGame : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly Mixer mixer;

    public WindowLoop Loop { get; }
    public Window Window { get; } = new("Trillium");

    /// <param name="day">The current date; by default a day without seasonal art.</param>
    public WindowedGame(int levelIndex, DateTime? day = null)
    {
        // Open the window first: it sets environment variables, which can crash other threads that read them, such as the one for sound.
        mixer = new(new RaylibSpeaker());
        Loop = Program.CreateLoop(new StartOptions { DataFolder = folder.Path, Day = day ?? new(2026, 10, 7) }, Window, mixer);
        GameData.SetLevel(levelIndex);
        // Skip the terms on the splash screen.
        GameData.FirstSplash();
        // Skip the consent dialog, and a lesson that could interrupt the level.
        LocalConsent.Answer.Value = "yes";
        TutorialController.IsTileGuestLessonCompleted.Value = true;
    }

    /// <summary>Runs the game until the home screen is open, and prevents its automatic popups.</summary>
    public void WaitForHome()
    {
        PlayUntil(() => StateManager.I is { CurrentStateName: "Home", IsBusy: false } && Game.Current.Root.Find<Splash>() is null);
        StateHome.I.VisitScope.Cancel();
    }

    public void EnterLevel()
    {
        WaitForHome();
        StateHome.I.Play();
        PlayUntil(() => GameController.I.Level is { IsBusy: false });
    }

    /// <summary>Runs the game for this many seconds of real time.</summary>
    public void Play(double seconds)
    {
        var watch = Stopwatch.StartNew();
        PlayUntil(() => watch.Elapsed.TotalSeconds >= seconds);
    }

    public virtual void PlayUntil(Func<bool> condition)
    {
        while (!condition()) Loop.RunFrameIfDue();
    }

    public void Dispose()
    {
        Game.Current.RaisePaused(true);
        mixer.Dispose();
        Window.Dispose();
        folder.Dispose();
    }
}
