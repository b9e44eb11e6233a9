namespace Trillium.Ports;

/// <summary>Logs what players do.</summary>
public interface IAnalytics
{
    void Log(string name, params (string Key, object? Value)[] parameters);
    void SetUser(string id);
    void SetUserProperty(string name, string value);
    /// <summary>Logs a value that can help to explain a later crash.</summary>
    void SetCrashInfo(string key, string value);
    /// <summary>Deletes everything logged so far.</summary>
    void DeleteAll() { }
}
