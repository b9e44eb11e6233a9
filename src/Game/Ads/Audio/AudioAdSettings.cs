using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Settings for audio ads in levels. Their minimum interval is in seconds.</summary>
sealed record AudioAdSettings(bool IsEnabled, int StartLevel, int MinInterval)
{
    public static AudioAdSettings Current => ConfigLoader.Load(FirebaseRemoteConfigMgr.AudioAdSettings, "AudioAdSettings", new(false, 0, 0),
        json =>
    {
        ConfigLoader.WarnUnknown("AudioAdSettings", json, "enable", "start_level", "pacing");
        return new AudioAdSettings(ConfigLoader.ParseFlag(json["enable"]) ?? false, ConfigLoader.ReadNumber(json, "start_level", 0),
            ConfigLoader.ReadNumber(json, "pacing", 0));
    });
}
