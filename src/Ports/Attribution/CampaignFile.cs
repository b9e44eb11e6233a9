using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Reads a file that names the campaign through which the game was installed. It can also override a few settings.</summary>
public sealed class CampaignFile(string path)
{
    const int MaxLength = 64 * 1024;

    /// <summary>The only settings that a campaign can override.</summary>
    static readonly string[] allowedSettings =
        ["ForceInternetToPlay", "LevelStartShowInter", "ShowInterPlay", "TimeBetween2IntersGeneral", "LevelCollection", "AudioAdSettings"];

    /// <summary>Content of the file; empty if the file is missing, invalid or too large.</summary>
    public IReadOnlyDictionary<string, string> Values => field ??= Read();

    /// <summary>Returns null if the campaign does not override the setting.</summary>
    public string? GetSetting(string key) => allowedSettings.Contains(key) ? Values.GetValueOrDefault(key) : null;

    Dictionary<string, string> Read()
    {
        if (new FileInfo(path) is not { Exists: true } file) return [];
        if (file.Length <= MaxLength) return ConfigurationFile.Read(path) ?? [];
        Log.Warn($"{file.Name} is left out: it is too large");
        return [];
    }
}
