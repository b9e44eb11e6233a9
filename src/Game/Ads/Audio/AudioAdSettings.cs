using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Settings for audio ads in levels: whether they are played, from which level on, and the minimum seconds between two ads.</summary>
sealed record AudioAdSettings(bool IsEnabled, int StartLevel, int MinInterval)
{
    public static AudioAdSettings Current => ConfigLoader.Load(FirebaseRemoteConfigMgr.AudioAdSettings, new(false, 0, 0),
        json => new AudioAdSettings(ConfigLoader.ParseFlag(json["enable"]) ?? false, (int?)json["start_level"] ?? 0, (int?)json["pacing"] ?? 0));
}
