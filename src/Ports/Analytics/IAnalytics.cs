namespace Trillium.Ports;

/// <summary>Takes notes of what players do. Values are texts, whole numbers or doubles, or null where there is none.</summary>
public interface IAnalytics
{
    void Log(string name, params (string Key, object? Value)[] parameters);
    void SetUser(string id);
    void SetProperty(string name, string value);
    void SetCrashKey(string key, string value);
    /// <summary>Deletes all that was noted so far.</summary>
    void Forget() { }
}
