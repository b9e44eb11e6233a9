using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Counts how long ago the last full-screen ad was, or the start of the game.</summary>
public sealed class InterstitialTimer : Node
{
    static readonly Stored<int> wins = new("WinsSinceInter", 0, Fate.Device);

    public static InterstitialTimer I => Game.Current.Get(() => Game.Current.Lasting.Add(new InterstitialTimer()));

    public float Seconds { get; private set; }

    public bool IsOver => Seconds > FirebaseRemoteConfigMgr.TimeBetween2IntersGeneral;

    /// <summary>Whether an ad between two screens is due. Whoever shows one asks this first.</summary>
    public bool CanShow => IsOver && GameData.GetCurrentLevel() + 1 >= FirebaseRemoteConfigMgr.LevelStartShowInter;

    /// <summary>Whether enough levels were won since the last one for a break between two of them.</summary>
    public bool IsBreakDue => wins.Value >= FirebaseRemoteConfigMgr.WinsBetweenInters;

    public static void CountWin() => wins.Value++;

    public void Restart()
    {
        Seconds = 0;
        wins.Value = 0;
    }

    protected override void OnFrame() => Seconds += Game.Clock.Delta;
}
