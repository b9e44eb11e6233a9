using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Shows a full-screen ad if one is due, for example before the next level. Calls back in any case.</summary>
public sealed class InterstitialGate
{
    /// <summary>Not empty if <see cref="HasShownAd"/> is true.</summary>
    internal static readonly Stored<string> FirstAdMarker = new("QL_FirstShowInter", "", StorageScope.Device);

    public static InterstitialGate I => Game.Current.Get(() => new InterstitialGate());

    /// <summary>Whether a full-screen ad was ever shown between two screens. Ads shown with "canBeFirst: false" do not count.</summary>
    public static bool HasShownAd => FirstAdMarker.Value.Length > 0;

    /// <summary>Raised after an ad was shown, with the name of its placement.</summary>
    public event Action<string>? Shown;

    /// <param name="canBeFirst">Whether <see cref="HasShownAd"/> becomes true when this ad is shown.</param>
    public static void ShowIfDue(string placement, Action onContinue, bool canBeFirst = true) => I.Show(placement, onContinue, canBeFirst);

    /// <summary>Like <see cref="ShowIfDue"/>, but shows no ad if too few levels have been won since the last ad.</summary>
    public static void ShowAfterWins(string placement, Action onContinue)
    {
        if (InterstitialTimer.I.HasEnoughWins) ShowIfDue(placement, onContinue);
        else onContinue();
    }

    void Show(string placement, Action onContinue, bool canBeFirst)
    {
        if (!InterstitialTimer.I.CanShow)
        {
            onContinue();
            return;
        }
        var shield = StateManager.I.EnableShield();
        AdsManager.I.ShowInterstitial(wasShown =>
        {
            shield.Dispose();
            if (wasShown && canBeFirst) FirstAdMarker.Value = "TriggerInter";
            if (wasShown) Shown?.Invoke(placement);
            onContinue();
        }, placement);
    }
}
