using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>An ad over the whole canvas. The game stands still behind it, so it is shown by a game of its own.</summary>
/// <param name="ended">Told once, as the ad goes, whether all of it was seen.</param>
abstract class AdScreen(string name, Action<bool> ended) : Canvas(name)
{
    protected const float FadeTime = 0.4f;

    Routine? showing;

    /// <summary>Whether whoever leaves now has seen all of it.</summary>
    protected abstract bool IsSeen { get; }

    protected abstract IEnumerator<Wait> Show();

    protected override void OnCreate()
    {
        Game.Paused += OnPaused;
        showing = Run(Show());
    }

    /// <summary>Comes also when the window is closed in the middle of the ad.</summary>
    protected override void OnDestroy()
    {
        Game.Paused -= OnPaused;
        ended(IsSeen);
    }

    protected override void OnFrame()
    {
        if (Game.IsBackPressed) Go();
    }

    /// <summary>Nobody watches a window that is put aside.</summary>
    protected virtual void OnPaused(bool isAside) => Game.Clock.Scale = isAside ? 0 : 1;

    protected void Go()
    {
        if (!TakesInput) return;
        TakesInput = false;
        showing?.Cancel();
        Depart().Then(() => Destroy());
    }

    protected virtual Tween Depart() => this.FadeTo(0, FadeTime);
}
