using System.Globalization;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Passes events to an analytics back end, unless the player has refused consent.</summary>
public sealed class FirebaseAnalytics(IAnalytics backEnd) : IAnalytics
{
    public void Log(string name, params (string Key, object? Value)[] parameters)
    {
        if (IConsent.ForbidsAnalytics) return;
        var ipAddress = IPDetector.I.Address;
        var values = new (string, object?)[parameters.Length + (ipAddress.Length > 0 ? 1 : 0)];
        for (var i = 0; i < parameters.Length; i++) values[i] = (parameters[i].Key, ConvertParameter(parameters[i].Value));
        if (ipAddress.Length > 0) values[^1] = ("ip", ipAddress);
        try
        {
            backEnd.Log(name, values);
        }
        catch (Exception error)
        {
            LogError(error);
        }
    }

    /// <summary>Also works after the player has refused consent, because that is when the data must be deleted.</summary>
    public void DeleteAll() => backEnd.DeleteAll();

    public void SetUser(string id) => Send(() => backEnd.SetUser(id));
    public void SetUserProperty(string name, string value) => Send(() => backEnd.SetUserProperty(name, value));
    public void SetCrashInfo(string key, string value) => Send(() => backEnd.SetCrashInfo(key, value));

    static object? ConvertParameter(object? value) => value switch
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

    static void LogError(Exception error) => Engine.Log.Error($"Cannot send analytics data: {error}");
}
