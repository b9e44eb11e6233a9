using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Ads;

/// <summary>Stands between the game and its ad network: keeps ads loaded, shows one at a time and tells once how it ended.</summary>
sealed class AdsAdapter(IAdNetwork network)
{
    const float FirstRequest = 2;
    /// <summary>The game stands still behind an ad, so that only a network that does not answer takes so long.</summary>
    const float LongestWait = 10;

    readonly Dictionary<AdFormat, AdUnitManager> units = [];
    /// <summary>What the network shows; it owes the end of that also when nobody waits for it any more.</summary>
    AdFormat? shown;
    Action<bool>? callback;
    Tween? timeOut;
    bool isUp, isEarned;

    /// <summary>A full-screen ad has come.</summary>
    public event Action? Displayed;

    /// <summary>Starts the network once the settings are there that say how it is used.</summary>
    public void Init() => FirebaseRemoteConfigMgr.OnFetchedData += () =>
    {
        if (!FirebaseRemoteConfigMgr.HasAds) return;
        BuildUnits(MultipleAdUnitConfigData.Read(FirebaseRemoteConfigMgr.MultipleAdUnits));
        SetParameters();
        network.Happened += OnHappened;
        network.Initialise(FirebaseRemoteConfigMgr.AdNetworkKey, () =>
        {
            var player = Game.Current.Find<DataFolder>()?.DeviceId ?? "";
            network.SetUser(player);
            WatchQuality(player);
            Game.Current.Scope.AfterReal(FirstRequest, () =>
            {
                foreach (var manager in units.Values) manager.RequestAd();
            });
        });
    };

    /// <summary>Cheap enough to ask in every frame.</summary>
    public bool IsAvailable(AdFormat format) => shown is null && units.TryGetValue(format, out var manager) && manager.IsAvailable;

    /// <summary>The ad that would be shown now.</summary>
    public AdUnit? Ready(AdFormat format) => units.GetValueOrDefault(format)?.FindBestAvailableAdUnit();

    /// <summary>Loads one, if none is there or under way.</summary>
    public void Request(AdFormat format) => units.GetValueOrDefault(format)?.RequestAd();

    /// <summary>Only when one is available.</summary>
    /// <param name="callback">Told in a later frame whether an interstitial was shown or a video watched to its end.</param>
    public void Show(AdFormat format, string placement, Action<bool> callback)
    {
        (shown, isUp, isEarned, this.callback) = (format, false, false, callback);
        GameEventLog.SessionFlag = false;
        timeOut = Game.Current.Scope.After(LongestWait, () =>
        {
            if (isUp) Answer(false);
            else Fail(format);
        });
        network.Show(format, units[format].FindBestAvailableAdUnit()!.Id, placement);
    }

    public void ShowBanner(bool isShown)
    {
        network.ShowBanner(isShown);
        if (isShown) TrackingManager.I.TrackAdsShow(AdFormat.Banner);
    }

    /// <summary>Another service watches what the network's ads do, where there is one.</summary>
    static void WatchQuality(string player) => Game.Current.Find<IAdQuality>()?.Initialise(FirebaseRemoteConfigMgr.AdQualityKey, isStarted =>
    {
        if (isStarted) Game.Current.Get<IAdQuality>().SetUser(player);
        else Log.Warn("Nobody watches what the ads do");
    });

    /// <summary>What loads, and when it is tried again, is decided here and not by the network.</summary>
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

    void OnHappened(AdFormat format, AdEvent what, AdInfo ad)
    {
        var manager = units.GetValueOrDefault(format);
        switch (what)
        {
            case AdEvent.Loaded: manager?.OnLoaded(ad); break;
            case AdEvent.LoadFailed: manager?.OnLoadFailed(ad); break;
            case AdEvent.Displayed:
                isUp = true;
                Displayed?.Invoke();
                if (format == AdFormat.Rewarded) TrackingManager.I.TrackAdsShow(format);
                break;
            case AdEvent.RevenuePaid: TrackingManager.I.ImpressionSuccessEvent(format, ad); break;
            case AdEvent.Clicked:
                // It leads out of the game; players who come back from there have seen enough.
                GameEventLog.SessionFlag = false;
                TrackingManager.I.TrackAdsClick(format);
                break;
            case AdEvent.RewardReceived: isEarned = true; break;
            case AdEvent.DisplayFailed: Fail(format); break;
            case AdEvent.Hidden:
                if (format == AdFormat.Interstitial) TrackingManager.I.TrackAdsShow(format);
                manager?.ResetCurrentAdFloorTier();
                manager?.RequestAd();
                End(format, wasShown: format == AdFormat.Interstitial || isEarned);
                break;
        }
    }

    /// <summary>It does not come, so the next one may be asked for.</summary>
    void Fail(AdFormat format)
    {
        units.GetValueOrDefault(format)?.RequestAd();
        End(format, wasShown: false);
    }

    void End(AdFormat format, bool wasShown)
    {
        if (format != shown) return;
        shown = null;
        Answer(wasShown);
    }

    void Answer(bool wasShown)
    {
        timeOut?.Kill();
        // Taken out of its field first, for the call may ask for the next ad.
        var answer = callback;
        callback = null;
        answer?.Invoke(wasShown);
    }
}
