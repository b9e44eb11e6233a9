using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Through here the game reports what its player does.</summary>
public sealed class TrackingManager : ITracking
{
    public const string LevelModeGeneral = "general";

    public static TrackingManager I => Game.Current.Get(() => new TrackingManager());

    /// <summary>The mode of the level that was started last.</summary>
    public string CurrentLevelMode { get; private set; } = LevelModeGeneral;

    public void TrackEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters) =>
        Game.Current.Find<IAnalytics>()?.Log(name, parameters);

    /// <summary>For the few events that tell which campaign players came by.</summary>
    public void TrackLimitedEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters) { }

    /// <param name="level">As the player sees it, from 1.</param>
    public void TrackLevelStart(string levelMode, int level, string placement)
    {
        TrackEvent("level_start", [.. Standard(level), ("param_placement", placement), ("play_mode", levelMode),
            ("internet_connection", TimeServerManager.CheckInternetConnection() ? "online" : "offline")]);
        CurrentLevelMode = levelMode;
    }

    /// <param name="placement">Why it was lost; not noted for a level that was won.</param>
    public void TrackLevelEnd(string levelMode, int level, bool success, float time, string placement)
    {
        ReadOnlySpan<(string, object?)> reason = success ? [] : [("reason", placement)];
        TrackEvent("level_end", [.. Standard(level), ("success", success), ("play_mode", levelMode), ("param_time", time), .. reason]);
    }

    public void TrackEarnVirtualCurrency(string currency, int amount) =>
        TrackEvent("earn_virtual_currency", [.. Standard(), ("virtual_currency_name", currency), ("value", amount)]);

    public void TrackSpendVirtualCurrency(string currency, int amount, string item) =>
        TrackEvent("spend_virtual_currency", [.. Standard(), ("virtual_currency_name", currency), ("value", amount), ("item_name", item)]);

    public void LogSpendCreditsEvent(string reason, int totalValue) =>
        TrackEvent("fb_mobile_spent_credits", ("reason", reason), ("value", totalValue));

    /// <summary>A level was won.</summary>
    public void OnUserCompletedLevel(int level) { }

    static (string, object?)[] Standard(int? level = null) =>
        [("level", (level ?? GameData.GetCurrentLevel() + 1).ToString(CultureInfo.InvariantCulture)), ("param_coin", GameData.GetGem())];
}
