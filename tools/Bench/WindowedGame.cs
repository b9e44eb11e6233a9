using System.Diagnostics;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Tracking;

namespace Trillium.Tools;

/// <summary>The game as a player starts it: with its window, its sounds and its splash, but with progress of its own.</summary>
sealed class Session : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly Window window = new("Trillium");
    readonly Mixer mixer = new(new RaylibSpeaker());

    public WindowLoop Loop { get; }

    /// <param name="day">Today; a day without a season unless told.</param>
    public Session(int level, DateTime? day = null)
    {
        Loop = Program.Open(new StartOptions { DataFolder = folder.Path, Day = day ?? new(2026, 10, 7) }, window, mixer);
        GameData.SetLevel(level);
        GameData.FirstSplash();
        // Whoever came this far has been asked and taught.
        LocalConsent.Answer.Value = "yes";
        TutorialController.GuestsWereShown.Value = true;
    }

    public void GoHome()
    {
        PlayUntil(() => StateManager.I is { CurrentStateName: "Home", IsBusy: false } && Game.Current.Root.Find<Splash>() is null);
        StateHome.I.Stay.Cancel();
    }

    public void EnterLevel()
    {
        GoHome();
        StateHome.I.Play();
        PlayUntil(() => GameController.I.Level is { IsBusy: false });
    }

    public void Play(double seconds)
    {
        var watch = Stopwatch.StartNew();
        PlayUntil(() => watch.Elapsed.TotalSeconds >= seconds);
    }

    public void PlayUntil(Func<bool> isThere)
    {
        while (!isThere()) Loop.Beat();
    }

    public void Dispose()
    {
        Game.Current.Pause(true);
        mixer.Dispose();
        window.Dispose();
        folder.Dispose();
    }
}
