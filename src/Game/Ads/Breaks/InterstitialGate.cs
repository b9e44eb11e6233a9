using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Shows an ad between two screens if one is due, and continues in any case. Input is blocked meanwhile.</summary>
public sealed class InterstitialGate
{
    /// <summary>Stored when the player has seen their first ad. Offers start after that.</summary>
    static readonly Stored<string> firstShown = new("QL_FirstShowInter", "", StorageScope.Device);

    public static InterstitialGate I => Game.Current.Get(() => new InterstitialGate());

    /// <summary>Whether the player has seen an ad.</summary>
    public static bool HasShownAd => firstShown.Value.Length > 0;

    /// <summary>Raised after an ad was shown, with its placement.</summary>
    public event Action<string>? Shown;

    /// <param name="canBeFirst">Whether it can be the player's first ad, after which offers start.</param>
    public static void ShowIfDue(string placement, Action next, bool canBeFirst = true) => I.Show(placement, next, canBeFirst);

    /// <summary>Like <see cref="ShowIfDue"/>, but only after a number of won levels.</summary>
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
            if (wasShown && canBeFirst) firstShown.Value = "TriggerInter";
            if (wasShown) Shown?.Invoke(placement);
            next();
        }, placement);
    }
}
