using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Registers rewards, saved data, popups and developer tools for ads.</summary>
static class AdsModule
{
    public static void Register()
    {
        Rewards.I.Add(AdsManager.AdFreeTimeReward);
        SaveGameManager.I.RegisterMandatoryData("ads", AdsManager.I);
        StateManager.I.AddPopUp(StateCloseAds.Id, () => new StateCloseAds());
        StateManager.I.StateEntered += _ => AdsManager.I.OnStateEntered();
        // Read the setting now, so that the log contains its mistakes from the start.
        FirebaseRemoteConfigMgr.OnFetchedData += () => _ = AudioAdSettings.Current;
        if (DeveloperPanel.I is not { } panel) return;
        panel.AddHeading("Ads");
        panel.Add("Ads", () => $"{(AdsManager.I.IsAdsRemoved() ? "off" : "on")}, {AdsManager.I.GetRewardAdsViewNumber()} films watched",
        [
            ("ON", AdsManager.I.DeleteRemoveAds), ("OFF", AdsManager.I.PurchaseRemoveAds),
            ("OFF 1 H", () => AdsManager.AdFreeTimeReward.Grant(60, "developer")),
        ]);
        AddRow(panel, "Films", AdFormat.Rewarded);
        AddRow(panel, "Postcards", AdFormat.Interstitial);
        panel.Add("Ad break", () => FirebaseRemoteConfigMgr.HasAdBreaks ? $"from level {FirebaseRemoteConfigMgr.LevelStartShowAdBreak} on" : "never",
            [("SHOW", () => Features.I.Get<AdBreak>().Panel.Show()), ("HIDE", () => Features.I.Get<AdBreak>().Panel.ResetAll(isAnimated: true))]);
    }

    static void AddRow(DeveloperPanel panel, string name, AdFormat format) => panel.Add(name, () => Describe(AdsManager.I.FindReadyUnit(format)),
    [
        ("LOAD", () => AdsManager.I.RequestAd(format)),
        ("FAIL", () =>
        {
            if (AdsManager.I.FindReadyUnit(format) is { } unit) Game.Current.Find<LocalAdNetwork>()?.Fail(format, unit.Id);
        }),
    ]);

    static string Describe(AdUnit? unit) =>
        unit is null ? "none" : $"{unit.Id}, for {Game.Current.Clock.Real - unit.LoadedAt:0} s, ${unit.Revenue:0.00}";
}
