using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Shows a full-screen ad between two screens if one is due. Blocks input meanwhile, and opens the next screen in any case.</summary>
public sealed class InterstitialGate
{
    /// <summary>Not empty if the player has seen an ad between two screens. Special offers start after that.</summary>
    static readonly Stored<string> firstAdMarker = new("QL_FirstShowInter", "", StorageScope.Device);

    public static InterstitialGate I => Game.Current.Get(() => new InterstitialGate());

    /// <summary>Whether the player has seen an ad between two screens, after which special offers start.</summary>
    public static bool HasShownAd => firstAdMarker.Value.Length > 0;

    /// <summary>Raised after an ad was shown, with the name of its placement.</summary>
    public event Action<string>? Shown;

    /// <param name="canBeFirst">False for an ad that does not count as the player's first one, after which special offers start.</param>
    public static void ShowIfDue(string placement, Action next, bool canBeFirst = true) => I.Show(placement, next, canBeFirst);

    /// <summary>Like <see cref="ShowIfDue"/>, but only if enough levels have been won since the last ad.</summary>
    public static void ShowAfterWins(string placement, Action next)
    {
        if (InterstitialTimer.I.HasEnoughWins) ShowIfDue(placement, next);
        else next();
    }

    void Show(string placement, Action next, bool canBeFirst)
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
            if (wasShown && canBeFirst) firstAdMarker.Value = "TriggerInter";
            if (wasShown) Shown?.Invoke(placement);
            next();
        }, placement);
    }
}
