using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>What came along with the game from whoever recommended it: a file in the player's folder with the names "campaign_id", "campaign" and
/// "media_source", and with values of its own for a few settings.</summary>
public sealed class CampaignFile(string path)
{
    const int Largest = 64 * 1024;

    /// <summary>A campaign has no say in any other.</summary>
    static readonly string[] settings =
        ["ForceInternetToPlay", "LevelStartShowInter", "ShowInterPlay", "TimeBetween2IntersGeneral", "LevelCollection", "AudioAdSettings"];

    /// <summary>Empty where there is none, or none that can be read.</summary>
    public IReadOnlyDictionary<string, string> Values => field ??= Read();

    /// <summary>Null for what it leaves as it is.</summary>
    public string? Setting(string key) => settings.Contains(key) ? Values.GetValueOrDefault(key) : null;

    Dictionary<string, string> Read()
    {
        if (new FileInfo(path) is not { Exists: true } file) return [];
        if (file.Length <= Largest) return ConfigurationFile.Read(path) ?? [];
        Log.Warn($"{file.Name} is left out: it is too large");
        return [];
    }
}
