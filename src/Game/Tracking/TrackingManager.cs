using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tracking;

/// <summary>Reports the player's actions to analytics, and selected events to the attribution service, which evaluates advertising
/// campaigns.</summary>
public sealed partial class TrackingManager : ITracking
{
    /// <summary>Id of this device in the attribution service; null if not available.</summary>
    string? attributionDeviceId;

    /// <summary>Names of the events that are also sent to the attribution service. They are listed in the settings.</summary>
    string[] attributionEvents = [];

    public static TrackingManager I => Game.Current.Get(() => new TrackingManager());

    /// <summary>Starts analytics and, once the settings are known, the attribution service and the <see cref="IPDetector"/>.</summary>
    public void InitTracking()
    {
        FirebaseManager.I.WhenInitialized(() =>
        {
            Game.Current.Find<IAnalytics>()?.SetUser(Game.Current.Get<DataFolder>().DeviceId);
            TrackEvent("login");
        });
        SocialListener.I.OnLoggedIn += success =>
        {
            if (success) Game.Current.Find<IAnalytics>()?.SetCrashInfo("firebaseUserId", LoginManager.CurrentUser!.Id);
        };
        FirebaseRemoteConfigMgr.OnFetchedData += StartAttribution;
        FirebaseRemoteConfigMgr.OnFetchedData += IPDetector.I.RequestIP;
    }

    /// <summary>Reports an event to analytics, and also to the attribution service if the settings list the event.</summary>
    public void TrackEvent(string name, params (string Key, object? Value)[] parameters)
    {
        if (attributionEvents.Contains(name)) TrackLimitedEvent(name, parameters);
        if (attributionDeviceId is not null) parameters = Concat(parameters, ("appsflyer_id", attributionDeviceId));
        Game.Current.Find<IAnalytics>()?.Log(name, parameters);
    }

    /// <summary>Reports an event to the attribution service only.</summary>
    public void TrackLimitedEvent(string name, params (string Key, object? Value)[] parameters)
    {
        var texts = new Dictionary<string, string>();
        foreach (var (key, value) in parameters)
            if (value is not null) texts[key] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
        CallAttribution(attribution => attribution.Log(name, texts));
    }

    public void TrackEarnVirtualCurrency(string currency, int amount) =>
        TrackAtLevel("earn_virtual_currency", GameData.LevelNumber, ("virtual_currency_name", currency), ("value", amount));

    public void TrackSpendVirtualCurrency(string currency, int amount, string item) =>
        TrackAtLevel("spend_virtual_currency", GameData.LevelNumber,
            ("virtual_currency_name", currency), ("value", amount), ("item_name", item));

    public void LogSpendCreditsEvent(string reason, int coins) =>
        TrackEvent("fb_mobile_spent_credits", ("reason", reason), ("value", coins));

    void StartAttribution()
    {
        attributionEvents =
            FirebaseRemoteConfigMgr.AttributionEvents.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        CallAttribution(attribution =>
        {
            attribution.CampaignDetermined += conversionData => CampaignHandler.UpdateWithCampaignID(conversionData.GetValueOrDefault("campaign_id"));
            if (attribution.Start(FirebaseRemoteConfigMgr.AttributionKey, FirebaseRemoteConfigMgr.AttributionAppId))
                attributionDeviceId = attribution.DeviceId;
        });
    }

    /// <summary>Calls the attribution service, if there is one. Logs its exceptions, so that they do not prevent other reports.</summary>
    static void CallAttribution(Action<IAttribution> call)
    {
        if (Game.Current.Find<IAttribution>() is { } attribution) SafeCall.Try("The attribution", () => call(attribution));
    }

    /// <summary>Reports an event together with a level and the number of the player's coins.</summary>
    void TrackAtLevel(string name, int level, params (string, object?)[] parameters) => TrackEvent(name,
        Concat([("level", level.ToString(CultureInfo.InvariantCulture)), ("param_coin", GameData.GetGem())], parameters));

    static (string, object?)[] Concat((string, object?)[] first, params (string, object?)[] second)
    {
        var joined = new (string, object?)[first.Length + second.Length];
        first.CopyTo(joined, 0);
        second.CopyTo(joined, first.Length);
        return joined;
    }
}
