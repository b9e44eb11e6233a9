using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Registers the ads.</summary>
static class AdsModule
{
    public static void Register()
    {
        Rewards.I.Add(AdsManager.TimeWithoutAds);
        SaveGameManager.I.RegisterMandatoryData("ads", AdsManager.I);
        StateManager.I.AddPopUp(StateCloseAds.Id, () => new StateCloseAds());
        StateManager.I.StateEntered += _ => AdsManager.I.OnStateEntered();
        if (DeveloperPanel.I is not { } panel) return;
        panel.AddHeading("Ads");
        panel.Add("Ads", () => $"{(AdsManager.I.IsAdsRemoved() ? "off" : "on")}, {AdsManager.I.GetRewardAdsViewNumber()} films watched",
        [
            ("ON", AdsManager.I.DeleteRemoveAds), ("OFF", AdsManager.I.PurchaseRemoveAds),
            ("OFF 1 H", () => AdsManager.TimeWithoutAds.Grant(60, "developer")),
        ]);
        Add(panel, "Films", AdFormat.Rewarded);
        Add(panel, "Postcards", AdFormat.Interstitial);
        panel.Add("Ad break", () => FirebaseRemoteConfigMgr.HasAdBreaks ? $"from level {FirebaseRemoteConfigMgr.LevelStartShowAdBreak} on" : "never",
            [("SHOW", () => Features.I.Get<AdBreak>().Panel.Show()), ("HIDE", () => Features.I.Get<AdBreak>().Panel.ResetAll(isAnimated: true))]);
    }

    static void Add(DeveloperPanel panel, string name, AdFormat format) => panel.Add(name, () => Describe(AdsManager.I.FindReady(format)),
    [
        ("LOAD", () => AdsManager.I.Request(format)),
        ("FAIL", () =>
        {
            if (AdsManager.I.FindReady(format) is { } unit) Game.Current.Find<LocalAdNetwork>()?.Fail(format, unit.Id);
        }),
    ]);

    static string Describe(AdUnit? ready) =>
        ready is null ? "none" : $"{ready.Id}, for {Game.Current.Clock.Real - ready.LoadedAt:0} s, ${ready.Revenue:0.00}";
}
