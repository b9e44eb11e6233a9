using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Whether ads are heard in levels, from which level on, and how many seconds lie between them at the least.</summary>
sealed record AudioAdSettings(bool IsEnabled, int StartLevel, int Pacing)
{
    public static AudioAdSettings Current => ConfigLoader.Load(FirebaseRemoteConfigMgr.AudioAdSettings, new(false, 0, 0),
        all => new AudioAdSettings(ConfigLoader.Flag(all["enable"]) ?? false, (int?)all["start_level"] ?? 0, (int?)all["pacing"] ?? 0));
}
