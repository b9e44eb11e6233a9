using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>A full-screen ad. It runs in a game instance of its own, because the player's game is paused meanwhile.</summary>
/// <param name="onEnded">Called once when the ad closes, with whether it counts as watched to the end.</param>
abstract class AdScreen(string name, Action<bool> onEnded) : Canvas(name)
{
    protected const float FadeTime = 0.4f;

    Routine? showRoutine;

    /// <summary>Whether the ad counts as watched to the end if it is closed now.</summary>
    protected abstract bool IsCompleted { get; }

    protected abstract IEnumerator<Wait> Show();

    /// <summary>Waits until the ad's pictures are ready. They were loaded earlier, but may have been removed from the cache since.</summary>
    /// <param name="scale">The scale at which the ad is shown.</param>
    protected Wait LoadPictures(Node ad, float scale = 1)
    {
        var preload = Game.Find<Window>()?.Preload(ad, scale);
        return Wait.Until(() => preload is not { IsDone: false });
    }

    protected override void OnCreate()
    {
        Game.Paused += OnPaused;
        showRoutine = Run(Show());
    }

    /// <summary>Reports the end of the ad here, because closing the window does not call <see cref="Close"/>.</summary>
    protected override void OnDestroy()
    {
        Game.Paused -= OnPaused;
        onEnded(IsCompleted);
    }

    protected override void OnFrame()
    {
        if (Game.IsBackPressed) Close();
    }

    /// <summary>Pauses the ad while the window is minimized.</summary>
    protected virtual void OnPaused(bool isPaused) => Game.Clock.Scale = isPaused ? 0 : 1;

    protected void Close()
    {
        if (!AcceptsInput) return;
        AcceptsInput = false;
        showRoutine?.Cancel();
        AnimateOut().Then(() => Destroy());
    }

    protected virtual Tween AnimateOut() => this.FadeTo(0, FadeTime);
}
