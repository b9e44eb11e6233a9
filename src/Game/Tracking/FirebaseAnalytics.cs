using System.Globalization;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Wraps an analytics back end. Converts parameters to supported types, adds the player's public IP address if it is known, and catches
/// exceptions. Sends nothing if the player has refused consent.</summary>
public sealed class FirebaseAnalytics(IAnalytics backEnd) : IAnalytics
{
    public void Log(string name, params (string Key, object? Value)[] parameters)
    {
        if (IConsent.ForbidsAnalytics) return;
        var address = IPDetector.I.Address;
        var values = new (string, object?)[parameters.Length + (address.Length > 0 ? 1 : 0)];
        for (var i = 0; i < parameters.Length; i++) values[i] = (parameters[i].Key, ParseParameter(parameters[i].Value));
        if (address.Length > 0) values[^1] = ("ip", address);
        try
        {
            backEnd.Log(name, values);
        }
        catch (Exception error)
        {
            LogError(error);
        }
    }

    /// <summary>Also works without consent, which is when data has to be deleted.</summary>
    public void DeleteAll() => backEnd.DeleteAll();

    public void SetUser(string id) => Send(() => backEnd.SetUser(id));
    public void SetProperty(string name, string value) => Send(() => backEnd.SetProperty(name, value));
    public void SetCrashKey(string key, string value) => Send(() => backEnd.SetCrashKey(key, value));

    static object? ParseParameter(object? value) => value switch
    {
        null or string or long or double => value,
        int number => (long)number,
        float number => (double)number,
        decimal number => (double)number,
        _ => Convert.ToString(value, CultureInfo.InvariantCulture),
    };

    static void Send(Action call)
    {
        if (IConsent.ForbidsAnalytics) return;
        try
        {
            call();
        }
        catch (Exception error)
        {
            LogError(error);
        }
    }

    static void LogError(Exception error) => Engine.Log.Error($"Cannot send an analytics event: {error}");
}
