namespace Trillium.Ports;

/// <summary>Takes notes of what players do. Values are texts, whole numbers or doubles.</summary>
public interface IAnalytics
{
    void Log(string name, params ReadOnlySpan<(string Key, object? Value)> parameters);
    void SetUser(string id);
    void SetProperty(string name, string value);
    void SetCrashKey(string key, string value);
}
