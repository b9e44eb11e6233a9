using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Shows an ad on the way from one screen to the next when one is due, and goes on in any case. Meanwhile nothing can be tapped.</summary>
public sealed class InterstitialGate
{
    /// <summary>Where it is noted that the player has met a first ad; offers begin then.</summary>
    static readonly Stored<string> firstShown = new("QL_FirstShowInter", "", Fate.Device);

    public static InterstitialGate I => Game.Current.Get(() => new InterstitialGate());

    /// <summary>The player has met a first ad.</summary>
    public static bool DidShow => firstShown.Value.Length > 0;

    /// <summary>An ad was shown at this place.</summary>
    public event Action<string>? Shown;

    /// <param name="isNoted">Whether it counts as the first ad that a player has met.</param>
    public static void Then(string placement, Action next, bool isNoted = true) => I.Ask(placement, next, isNoted);

    /// <summary>The same after a won level: not after each.</summary>
    public static void AfterWin(string placement, Action next)
    {
        if (InterstitialTimer.I.IsBreakDue) Then(placement, next);
        else next();
    }

    void Ask(string placement, Action next, bool isNoted)
    {
        if (!InterstitialTimer.I.CanShow)
        {
            next();
            return;
        }
        var shield = StateManager.I.EnableShield();
        AdsManager.I.ShowInterstitial(wasShown =>
        {
            shield.Dispose();
            if (wasShown && isNoted) firstShown.Value = "TriggerInter";
            if (wasShown) Shown?.Invoke(placement);
            next();
        }, placement);
    }
}
