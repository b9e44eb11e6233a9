using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Ads;

/// <summary>Connects the game to its ad network: keeps ads loaded, shows one at a time and reports its result once.</summary>
sealed class AdsAdapter(IAdNetwork network)
{
    const float FirstRequestDelay = 2;
    /// <summary>In seconds of game time, which stops behind an ad. Only a network that does not respond takes so long.</summary>
    const float ShowTimeout = 10;

    readonly Dictionary<AdFormat, AdUnitManager> units = [];
    /// <summary>Format of the ad that the network shows. It stays set until the network reports the end, even after a timeout.</summary>
    AdFormat? shown;
    Action<bool>? callback;
    Tween? timeOut;
    bool isDisplayed, hasEarnedReward;

    /// <summary>Raised when a full-screen ad is displayed.</summary>
    public event Action? Displayed;

    /// <summary>Starts the network once the settings for it have been loaded.</summary>
    public void Init() => FirebaseRemoteConfigMgr.OnFetchedData += () =>
    {
        if (!FirebaseRemoteConfigMgr.HasAds) return;
        BuildUnits(MultipleAdUnitConfigData.Read(FirebaseRemoteConfigMgr.MultipleAdUnits));
        SetParameters();
        network.AdEventRaised += OnAdEvent;
        network.Initialise(FirebaseRemoteConfigMgr.AdNetworkKey, () =>
        {
            var player = Game.Current.Find<DataFolder>()?.DeviceId ?? "";
            network.SetUser(player);
            StartQualityService(player);
            Game.Current.Scope.AfterReal(FirstRequestDelay, () =>
            {
                foreach (var manager in units.Values) manager.RequestAd();
            });
        });
    };

    /// <summary>Fast enough to be called in every frame.</summary>
    public bool IsAvailable(AdFormat format) => shown is null && units.TryGetValue(format, out var manager) && manager.IsAvailable;

    /// <summary>Returns the ad that would be shown now.</summary>
    public AdUnit? FindReady(AdFormat format) => units.GetValueOrDefault(format)?.FindBestAvailableAdUnit();

    /// <summary>Loads an ad, unless one is ready or loading.</summary>
    public void Request(AdFormat format) => units.GetValueOrDefault(format)?.RequestAd();

    /// <summary>Shows an ad. Only call this if one is available.</summary>
    /// <param name="callback">Called in a later frame, with whether an interstitial was shown or a video watched to its end.</param>
    public void Show(AdFormat format, string placement, Action<bool> callback)
    {
        (shown, isDisplayed, hasEarnedReward, this.callback) = (format, false, false, callback);
        GameEventLog.MayShowAdOnReturn = false;
        timeOut = Game.Current.Scope.After(ShowTimeout, () =>
        {
            if (isDisplayed) InvokeCallback(false);
            else Fail(format);
        });
        network.Show(format, units[format].FindBestAvailableAdUnit()!.Id, placement);
    }

    /// <summary>Shows or hides the banner.</summary>
    public void ShowBanner(bool isShown)
    {
        network.ShowBanner(isShown);
        if (isShown) TrackingManager.I.TrackAdsShow(AdFormat.Banner);
    }

    /// <summary>Starts the service that monitors the ads' quality, if there is one.</summary>
    static void StartQualityService(string player) => Game.Current.Find<IAdQuality>()?.Initialise(FirebaseRemoteConfigMgr.AdQualityKey, isStarted =>
    {
        if (isStarted) Game.Current.Get<IAdQuality>().SetUser(player);
        else Log.Warn("Cannot start the ad quality service");
    });

    /// <summary>Disables the network's own loading and retries, which <see cref="AdUnitManager"/> controls.</summary>
    void SetParameters()
    {
        network.SetParameter("disable_b2b_ad_unit_ids", string.Join(',', MultipleAdUnitConfig.AllIds));
        foreach (var unit in MultipleAdUnitConfig.AllIds) network.SetParameter("disable_auto_retries", "true", unit);
        network.SetParameter("adaptive_banner", "false", MultipleAdUnitConfig.Banner);
    }

    void BuildUnits(MultipleAdUnitConfigData data)
    {
        var hasMemory = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >= (long)data.MinRam << 30;
        Build(AdFormat.Interstitial, data.Interstitial, MultipleAdUnitConfig.Interstitials, MultipleAdUnitConfig.MainInterstitial);
        Build(AdFormat.Rewarded, data.Rewarded, MultipleAdUnitConfig.Rewarded, MultipleAdUnitConfig.MainRewarded);

        void Build(AdFormat format, AdUnitConfig config, IReadOnlyList<AdUnitId> known, AdUnitId main) =>
            units.Add(format, new(network, format, hasMemory ? config : AdUnitConfig.Off, known, main, data.Strategy, data.TimeOut));
    }

    void OnAdEvent(AdFormat format, AdEvent adEvent, AdInfo ad)
    {
        var manager = units.GetValueOrDefault(format);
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
                // The player leaves the game and has seen enough ads: none is shown when they return.
                GameEventLog.MayShowAdOnReturn = false;
                TrackingManager.I.TrackAdsClick(format);
                break;
            case AdEvent.RewardReceived: hasEarnedReward = true; break;
            case AdEvent.DisplayFailed: Fail(format); break;
            case AdEvent.Hidden:
                if (format == AdFormat.Interstitial) TrackingManager.I.TrackAdsShow(format);
                manager?.ResetCurrentAdFloorTier();
                manager?.RequestAd();
                End(format, wasShown: format == AdFormat.Interstitial || hasEarnedReward);
                break;
        }
    }

    /// <summary>Called if an ad cannot be shown. Loads the next one.</summary>
    void Fail(AdFormat format)
    {
        units.GetValueOrDefault(format)?.RequestAd();
        End(format, wasShown: false);
    }

    void End(AdFormat format, bool wasShown)
    {
        if (format != shown) return;
        shown = null;
        InvokeCallback(wasShown);
    }

    void InvokeCallback(bool wasShown)
    {
        timeOut?.Kill();
        // The field is cleared first, because the callback may show the next ad.
        var currentCallback = callback;
        callback = null;
        currentCallback?.Invoke(wasShown);
    }
}
