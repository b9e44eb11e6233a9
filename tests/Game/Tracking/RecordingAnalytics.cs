using System.Globalization;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Records each event with its parameters, each property and each crash key as one line.</summary>
sealed class RecordingAnalytics(List<string> lines) : IAnalytics
{
    public void Log(string name, params (string Key, object? Value)[] parameters) => lines.Add(Format(name, parameters));
    public void SetUser(string id) { }
    public void SetUserProperty(string name, string value) => lines.Add($"{name} = {value}");
    public void SetCrashInfo(string key, string value) => lines.Add($"{key} = {value}");

    public static string Format(string name, IEnumerable<(string Key, object? Value)> parameters) =>
        string.Join(' ', parameters.Select(each => string.Create(CultureInfo.InvariantCulture, $"{each.Key}={each.Value}")).Prepend(name));
}
