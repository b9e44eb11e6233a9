using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Measures the time and counts the won levels since the last full-screen ad or rewarded video.</summary>
public sealed class InterstitialTimer : Node
{
    static readonly Stored<int> winsSinceAd = new("WinsSinceInter", 0, StorageScope.Device);

    public static InterstitialTimer I => Game.Current.Get(() => Game.Current.Persistent.Add(new InterstitialTimer()));

    /// <summary>Seconds of game time since the last ad or the start of the game, whichever is later.</summary>
    public float Seconds { get; private set; }

    public bool HasMinTimePassed => Seconds > FirebaseRemoteConfigMgr.MinSecondsBetweenInterstitials;

    /// <summary>Whether the time and the player's level allow an ad between two screens.</summary>
    public bool CanShow => HasMinTimePassed && GameData.LevelNumber >= FirebaseRemoteConfigMgr.LevelStartShowInter;

    /// <summary>Whether enough levels have been won since the last ad to show one after the summary of a won level.</summary>
    public bool HasEnoughWins => winsSinceAd.Value >= FirebaseRemoteConfigMgr.MinWinsBetweenInterstitials;

    public static void CountWin() => winsSinceAd.Value++;

    public void Restart()
    {
        Seconds = 0;
        winsSinceAd.Value = 0;
    }

    protected override void OnFrame() => Seconds += Game.Clock.Delta;
}
