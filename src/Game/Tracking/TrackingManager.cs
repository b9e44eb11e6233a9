using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tracking;

/// <summary>Through here the game reports what its player does: everything to the analytics, and to the attribution how those players
/// fare whom a campaign brought.</summary>
public sealed partial class TrackingManager : ITracking
{
    /// <summary>The attribution's name for this device; null where it was not started.</summary>
    string? appsFlyerId;

    /// <summary>What the settings want the attribution to be told, too.</summary>
    string[] limitedEvents = [];

    public static TrackingManager I => Game.Current.Get(() => new TrackingManager());

    /// <summary>Starts what the reports go to. What lies outside this machine is only started with a key from the settings.</summary>
    public void InitTracking()
    {
        FirebaseManager.I.WhenInitialized(() =>
        {
            Game.Current.Find<IAnalytics>()?.SetUser(Game.Current.Get<DataFolder>().DeviceId);
            TrackEvent("login");
        });
        SocialListener.I.OnLoggedIn += success =>
        {
            if (success) Game.Current.Find<IAnalytics>()?.SetCrashKey("firebaseUserId", LoginManager.CurrentUser!.Id);
        };
        FirebaseRemoteConfigMgr.OnFetchedData += StartAttribution;
        FirebaseRemoteConfigMgr.OnFetchedData += IPDetector.I.RequestIP;
    }

    public void TrackEvent(string name, params (string Key, object? Value)[] parameters)
    {
        if (limitedEvents.Contains(name)) TrackLimitedEvent(name, parameters);
        if (appsFlyerId is not null) parameters = Join(parameters, ("appsflyer_id", appsFlyerId));
        Game.Current.Find<IAnalytics>()?.Log(name, parameters);
    }

    /// <summary>For the few events that the attribution alone is told.</summary>
    public void TrackLimitedEvent(string name, params (string Key, object? Value)[] parameters)
    {
        var texts = new Dictionary<string, string>();
        foreach (var (key, value) in parameters)
            if (value is not null) texts[key] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
        TellAttribution(attribution => attribution.Log(name, texts));
    }

    public void TrackEarnVirtualCurrency(string currency, int amount) =>
        TrackAtLevel("earn_virtual_currency", GameData.GetCurrentLevel() + 1, ("virtual_currency_name", currency), ("value", amount));

    public void TrackSpendVirtualCurrency(string currency, int amount, string item) =>
        TrackAtLevel("spend_virtual_currency", GameData.GetCurrentLevel() + 1,
            ("virtual_currency_name", currency), ("value", amount), ("item_name", item));

    public void LogSpendCreditsEvent(string reason, int totalValue) =>
        TrackEvent("fb_mobile_spent_credits", ("reason", reason), ("value", totalValue));

    void StartAttribution()
    {
        limitedEvents = FirebaseRemoteConfigMgr.LimitedEvents.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        TellAttribution(attribution =>
        {
            attribution.Converted += player => CampaignHandler.UpdateWithCampaignID(player.GetValueOrDefault("campaign_id"));
            if (attribution.Start(FirebaseRemoteConfigMgr.AttributionKey, FirebaseRemoteConfigMgr.AttributionAppId))
                appsFlyerId = attribution.DeviceId;
        });
    }

    /// <summary>What fails there breaks nothing of what is reported.</summary>
    static void TellAttribution(Action<IAttribution> call)
    {
        if (Game.Current.Find<IAttribution>() is { } attribution) Guard.Try("The attribution", () => call(attribution));
    }

    /// <summary>An event that is told with the player's level and coins.</summary>
    void TrackAtLevel(string name, int level, params (string, object?)[] parameters) => TrackEvent(name,
        Join([("level", level.ToString(CultureInfo.InvariantCulture)), ("param_coin", GameData.GetGem())], parameters));

    /// <summary>By hand, for a frame must not wait until the runtime has compiled a shorter way.</summary>
    static (string, object?)[] Join((string, object?)[] first, params (string, object?)[] second)
    {
        var joined = new (string, object?)[first.Length + second.Length];
        first.CopyTo(joined, 0);
        second.CopyTo(joined, first.Length);
        return joined;
    }
}
