using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Ads;

/// <summary>Connects the game to its ad network: keeps ads loaded, shows one at a time and reports its result once.</summary>
sealed class AdsAdapter(IAdNetwork network)
{
    const float FirstRequestDelay = 2;
    /// <summary>In seconds of game time, which stops while an ad is visible.</summary>
    const float ShowTimeout = 10;

    readonly Dictionary<AdFormat, AdUnitManager> managers = [];
    /// <summary>Format of the ad being shown, or null.</summary>
    AdFormat? shownFormat;
    Action<bool>? onEnded;
    Tween? timeoutTimer;
    bool isDisplayed, hasEarnedReward;

    /// <summary>Raised when an interstitial or a rewarded video is displayed.</summary>
    public event Action? Displayed;

    /// <summary>Waits for the settings, then starts the ad network if they enable ads.</summary>
    public void Init() => FirebaseRemoteConfigMgr.OnFetchedData += () =>
    {
        if (!FirebaseRemoteConfigMgr.HasAds) return;
        CreateManagers(MultipleAdUnitConfigData.Read(FirebaseRemoteConfigMgr.MultipleAdUnits));
        SetNetworkParameters();
        network.AdEventRaised += OnAdEvent;
        network.Initialise(FirebaseRemoteConfigMgr.AdNetworkKey, () =>
        {
            var deviceId = Game.Current.Find<DataFolder>()?.DeviceId ?? "";
            network.SetUser(deviceId);
            StartQualityService(deviceId);
            Game.Current.Scope.AfterReal(FirstRequestDelay, () =>
            {
                foreach (var manager in managers.Values) manager.RequestAd();
            });
        });
    };

    /// <summary>Whether a loaded ad can be shown now.</summary>
    public bool IsAvailable(AdFormat format) => shownFormat is null && managers.TryGetValue(format, out var manager) && manager.IsAvailable;

    /// <summary>Returns the ad unit whose ad would be shown now, or null if no ad has been loaded.</summary>
    public AdUnit? FindReadyUnit(AdFormat format) => managers.GetValueOrDefault(format)?.FindBestAvailableAdUnit();

    public void RequestAd(AdFormat format) => managers.GetValueOrDefault(format)?.RequestAd();

    /// <summary>Shows an ad. Only call this if one is available.</summary>
    /// <param name="onEnded">Called in a later frame, with whether an interstitial was shown or a video watched to its end.</param>
    public void Show(AdFormat format, string placement, Action<bool> onEnded)
    {
        (shownFormat, isDisplayed, hasEarnedReward, this.onEnded) = (format, false, false, onEnded);
        GameEventLog.MayShowAdOnReturn = false;
        timeoutTimer = Game.Current.Scope.After(ShowTimeout, () =>
        {
            if (isDisplayed) InvokeCallback(false);
            else OnShowFailed(format);
        });
        network.Show(format, managers[format].FindBestAvailableAdUnit()!.Id, placement);
    }

    public void ShowBanner(bool isShown)
    {
        network.ShowBanner(isShown);
        if (isShown) TrackingManager.I.TrackAdsShow(AdFormat.Banner);
    }

    /// <summary>Starts the service that reports how ads behave, if there is one.</summary>
    static void StartQualityService(string deviceId) => Game.Current.Find<IAdQuality>()?.Initialise(FirebaseRemoteConfigMgr.AdQualityKey, isStarted =>
    {
        if (isStarted) Game.Current.Get<IAdQuality>().SetUser(deviceId);
        else Log.Warn("Cannot start the ad quality service");
    });

    /// <summary>Disables adaptive banners, and automatic loading and retries: <see cref="AdUnitManager"/> decides when ads are loaded.</summary>
    void SetNetworkParameters()
    {
        network.SetParameter("disable_b2b_ad_unit_ids", string.Join(',', MultipleAdUnitConfig.AllIds));
        foreach (var unit in MultipleAdUnitConfig.AllIds) network.SetParameter("disable_auto_retries", "true", unit);
        network.SetParameter("adaptive_banner", "false", MultipleAdUnitConfig.Banner);
    }

    void CreateManagers(MultipleAdUnitConfigData settings)
    {
        var hasEnoughRam = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >= (long)settings.MinRam << 30;
        AddManager(AdFormat.Interstitial, settings.Interstitial, MultipleAdUnitConfig.Interstitials, MultipleAdUnitConfig.MainInterstitial);
        AddManager(AdFormat.Rewarded, settings.Rewarded, MultipleAdUnitConfig.Rewarded, MultipleAdUnitConfig.MainRewarded);

        void AddManager(AdFormat format, AdUnitConfig config, IReadOnlyList<AdUnitId> extraUnits, AdUnitId main) =>
            managers.Add(format, new(
                network, format, hasEnoughRam ? config : AdUnitConfig.MainOnly, extraUnits, main, settings.Strategy, settings.TimeOut));
    }

    void OnAdEvent(AdFormat format, AdEvent adEvent, AdInfo ad)
    {
        var manager = managers.GetValueOrDefault(format);
        switch (adEvent)
        {
            case AdEvent.Loaded: manager?.OnLoaded(ad); break;
            case AdEvent.LoadFailed: manager?.OnLoadFailed(ad); break;
            case AdEvent.Displayed:
                isDisplayed = true;
                Displayed?.Invoke();
                if (format == AdFormat.Rewarded) TrackingManager.I.TrackAdsShow(format);
                break;
            case AdEvent.RevenuePaid: TrackingManager.I.ImpressionSuccessEvent(format, ad); break;
            case AdEvent.Clicked:
                // The ad may open a page outside the game. Show no other ad when the player returns from it.
                GameEventLog.MayShowAdOnReturn = false;
                TrackingManager.I.TrackAdsClick(format);
                break;
            case AdEvent.RewardReceived: hasEarnedReward = true; break;
            case AdEvent.DisplayFailed: OnShowFailed(format); break;
            case AdEvent.Hidden:
                if (format == AdFormat.Interstitial) TrackingManager.I.TrackAdsShow(format);
                manager?.ResetCurrentAdFloorTier();
                manager?.RequestAd();
                EndAd(format, succeeded: format == AdFormat.Interstitial || hasEarnedReward);
                break;
        }
    }

    void OnShowFailed(AdFormat format)
    {
        managers.GetValueOrDefault(format)?.RequestAd();
        EndAd(format, succeeded: false);
    }

    void EndAd(AdFormat format, bool succeeded)
    {
        if (format != shownFormat) return;
        shownFormat = null;
        InvokeCallback(succeeded);
    }

    void InvokeCallback(bool succeeded)
    {
        timeoutTimer?.Kill();
        // The field is cleared first, because the callback may show the next ad.
        var currentCallback = onEnded;
        onEnded = null;
        currentCallback?.Invoke(succeeded);
    }
}
