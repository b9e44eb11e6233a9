using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>The player's profile. While the account has no name, for example on a new server, the profile that was last used on this
/// device.</summary>
static class LastProfile
{
    static readonly Stored<string> name = new("LastProfile_Name", "", StorageScope.LocalProgress),
        country = new("LastProfile_Country", "", StorageScope.LocalProgress),
        portrait = new("LastProfile_Portrait", "", StorageScope.LocalProgress);

    static bool HasName => SocialAccountData.UserName.Length > 0;

    public static string Name => HasName ? SocialAccountData.UserName : name.Value;
    public static string Country => HasName || !country.Exists ? SocialAccountData.UserCountry : country.Value;
    public static Portrait Portrait => HasName ? SocialAccountData.UserPortrait : Portrait.Find(portrait.Value) ?? SocialAccountData.UserPortrait;

    /// <summary>Call this when the account has been loaded or changed.</summary>
    public static void Update()
    {
        if (!HasName) return;
        (name.Value, country.Value, portrait.Value) =
            (SocialAccountData.UserName, SocialAccountData.UserCountry, SocialAccountData.UserPortrait.Code);
    }
}
