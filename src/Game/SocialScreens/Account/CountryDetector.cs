using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Determines the country of a new player, with a web service from the settings or else from the computer's region.</summary>
static class CountryDetector
{
    /// <summary>Sets the account's country if it has none, once the settings are loaded.</summary>
    public static void DetectCountry()
    {
        FirebaseRemoteConfigMgr.OnFetchedData -= Detect;
        FirebaseRemoteConfigMgr.OnFetchedData += Detect;
    }

    static void Detect()
    {
        if (UserManager.I.CurrentUser is null || SocialAccountData.UserCountry.Length > 0) return;
        var (serviceUrl, key) = (FirebaseRemoteConfigMgr.IPApiAddress, FirebaseRemoteConfigMgr.IPApiKey);
        if (serviceUrl.Length == 0 || key.Length == 0 || Game.Current.Find<IWebClient>() is not { } web) SetCountry("");
        else web.Get($"{serviceUrl}/json?key={Uri.EscapeDataString(key)}",
            response => SetCountry(ConfigLoader.Load(response ?? "", "IP_API_Address", "", json => (string?)json["countryCode"] ?? "")));
    }

    /// <summary>Uses the computer's region if the code is empty or unknown.</summary>
    static void SetCountry(string code)
    {
        if (SocialAccountData.UserCountry.Length > 0) return;
        var unknownCountry = Countries.I.All[^1];
        var country = new[] { code, SystemRegion.Code }.Select(Countries.I.Find).FirstOrDefault(found => found != unknownCountry) ?? unknownCountry;
        UserManager.I.UpdateProfile(new() { ["country"] = country.Code });
    }
}
