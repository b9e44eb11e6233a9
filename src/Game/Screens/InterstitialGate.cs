using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Shows an ad on the way from one screen to the next when one is due, and goes on in any case. Meanwhile nothing can be tapped.</summary>
public sealed class InterstitialGate
{
    /// <summary>Notes that the player has met a first ad; offers to remove them start then.</summary>
    const string FirstShown = "QL_FirstShowInter";

    public static InterstitialGate I => Player.Current.Get(() => new InterstitialGate());

    /// <summary>An ad was shown at this place.</summary>
    public event Action<string>? Shown;

    public static void Then(string placement, Action next) => I.Ask(placement, next);

    void Ask(string placement, Action next)
    {
        if (!StateManager.I.CanShowInterGeneral())
        {
            next();
            return;
        }
        var holder = new object();
        StateManager.I.EnableShield(holder);
        AdsManager.I.ShowInterstitial(wasShown =>
        {
            StateManager.I.DisableShield(holder);
            if (wasShown)
            {
                Preferences.I.Set(FirstShown, "TriggerInter");
                Shown?.Invoke(placement);
            }
            next();
        }, placement);
    }
}
