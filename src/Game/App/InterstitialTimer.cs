using Trillium.Engine;

namespace Trillium.App;

/// <summary>Counts how long ago the last full-screen ad was, or the start of the game.</summary>
public sealed class InterstitialTimer : Node
{
    public static InterstitialTimer I => Game.Current.Get(() => Game.Current.Lasting.Add(new InterstitialTimer()));

    public float Seconds { get; private set; }

    public bool IsOver => Seconds > FirebaseRemoteConfigMgr.TimeBetween2IntersGeneral;

    /// <summary>Whether an ad between two screens is due. Whoever shows one asks this first.</summary>
    public bool CanShow => IsOver && GameData.GetCurrentLevel() + 1 >= FirebaseRemoteConfigMgr.LevelStartShowInter;

    public void Restart() => Seconds = 0;

    protected override void OnFrame() => Seconds += Game.Clock.Delta;
}
