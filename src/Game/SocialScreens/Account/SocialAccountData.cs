using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Information about the player's account, such as the public profile.</summary>
public static class SocialAccountData
{
    /// <summary>Name of the field in a player's document that contains the chosen portrait.</summary>
    public const string PortraitField = "portrait";

    static Fields? User => UserManager.I.CurrentUser;

    /// <summary>Id of the player's account; empty while nobody is signed in.</summary>
    public static string UserID => LoginManager.CurrentUser?.Id ?? "";

    /// <summary>Whether the account was created by a sign-in with <see cref="SignInType.OpenPass"/>, the provider for passkeys.</summary>
    public static bool IsOpenPassID => UserID.Contains("openpass");

    public static string UserName => GetText("displayName");
    public static string UserCountry => GetText("country");

    /// <summary>The chosen portrait, or the default one.</summary>
    public static Portrait UserPortrait => Portrait.Find(GetText(PortraitField)) ?? Portrait.Default;

    /// <summary>Whether the account is linked to an identity provider from which the player has not logged out on this device.</summary>
    public static bool HaveAnyProvider => SignInConst.SignInProviderKeys.Keys.Any(HasActiveLink);

    public static bool HasActiveLink(SignInType type) => User?.Find(SignInConst.SignInUserKeys[type]) is not null && !DidLogout(type).Value;

    /// <summary>Whether the player has logged out of a provider on this device, while the account stays linked to it.</summary>
    public static Stored<bool> DidLogout(SignInType type) => new($"SocialDidLogout{type}", false, StorageScope.Device);

    /// <summary>Number of devices that can open the account. Null while the account is not loaded, and with servers of earlier versions.</summary>
    public static long? DeviceCount => User?.Find("deviceCount") as long?;

    /// <summary>Returns when the team was last asked for a gift with this account or from this device. Null if the team can be asked again, and with
    /// servers of earlier versions.</summary>
    public static DateTimeOffset? FindLastGiftRequest(string giftId) => User?.GetFields("giftRequests")?.GetTimestamp(giftId)?.Time;

    /// <summary>Id of the player's team; empty if none is known.</summary>
    public static string GuildId => GetText("guild");
    public static bool HasGuild => GuildId.Length > 0;

    /// <summary>The player's current level, counted from 1.</summary>
    public static int UserLevel => GameData.LevelNumber;

    /// <summary>Whether the loaded account lacks a name or a country. Social features need both.</summary>
    public static bool NeedToSetProfile => User is { } user && !(user.ContainsKey("displayName") && user.ContainsKey("country"));

    /// <summary>Returns why a social feature is not available to the player now; null if it is available.</summary>
    public static PlaceholderReason? FindObstacle(int minLevel) =>
        !FirebaseRemoteConfigMgr.SocialServices || UserLevel < minLevel ? PlaceholderReason.Locked
        : FirebaseManager.IsOffline ? Game.Current.Find<ICloud>() is { IsServerOutdated: true } ? PlaceholderReason.Outdated
            : PlaceholderReason.Offline
        : User is null ? PlaceholderReason.Loading
        : NeedToSetProfile ? PlaceholderReason.ProfileIncomplete
        : null;

    /// <summary>Whether a social feature opens as soon as the player reaches the level. False if the settings close it.</summary>
    public static bool IsWaitingForLevel(int minLevel) => FirebaseRemoteConfigMgr.SocialServices && UserLevel < minLevel;

    static string GetText(string field) => User?.GetString(field) ?? "";
}
