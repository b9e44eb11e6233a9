using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Finds out where a new player is: by a service, where the settings name one, else by what the computer is set to.</summary>
static class CountryDetector
{
    /// <summary>Gives the account a country if it has none yet, as soon as the settings are there.</summary>
    public static void DetectCountry()
    {
        FirebaseRemoteConfigMgr.OnFetchedData -= Detect;
        FirebaseRemoteConfigMgr.OnFetchedData += Detect;
    }

    static void Detect()
    {
        if (UserManager.I.CurrentUser is null || SocialAccountData.UserCountry.Length > 0) return;
        var (service, key) = (FirebaseRemoteConfigMgr.IPApiAddress, FirebaseRemoteConfigMgr.IPApiKey);
        if (service.Length == 0 || key.Length == 0 || Game.Current.Find<IWeb>() is not { } web) Take("");
        else web.Get($"{service}/json?key={Uri.EscapeDataString(key)}",
            answer => Take(ConfigLoader.Load(answer ?? "", "", told => (string?)told["countryCode"] ?? "")));
    }

    static void Take(string told)
    {
        if (SocialAccountData.UserCountry.Length > 0) return;
        var unknown = Countries.I.All[^1];
        var country = new[] { told, SystemRegion.Code }.Select(Countries.I.Find).FirstOrDefault(found => found != unknown) ?? unknown;
        UserManager.I.UpdateProfile(new() { ["country"] = country.Code });
    }
}
