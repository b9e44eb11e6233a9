using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The player as others see them, as far as the cloud knows by now.</summary>
public static class SocialAccountData
{
    /// <summary>The field of a player's document that holds the portrait they have chosen.</summary>
    public const string PortraitField = "portrait";

    static Fields? User => UserManager.I.CurrentUser;

    public static string UserID => Text("firebaseUserId");
    /// <summary>It was made by the identity provider.</summary>
    public static bool IsOpenPassID => UserID.Contains("openpass");

    public static string UserName => Text("displayName");
    public static string UserCountry => Text("country");

    /// <summary>The animal in the player's picture.</summary>
    public static Portrait UserPortrait => Portrait.Find(Text(PortraitField)) ?? Portrait.Usual;

    /// <summary>Whether the player can be found again by somebody who vouches for them, as far as this device may use that.</summary>
    public static bool HaveAnyProvider => SignInConst.SignInProviderKeys.Keys.Any(IsLinked);

    public static bool IsLinked(SignInType type) => User?.Find(SignInConst.SignInUserKeys[type]) is not null && !DidLogout(type).Value;

    /// <summary>Set where the player has signed out on this device alone.</summary>
    public static Stored<bool> DidLogout(SignInType type) => new($"SocialDidLogout{type}", false, Fate.Device);

    /// <summary>The player's team; empty without one.</summary>
    public static string GuildId => Text("guild");
    public static bool HasGuild => GuildId.Length > 0;

    /// <summary>As others see it, counted from 1.</summary>
    public static int UserLevel => GameData.GetCurrentLevel() + 1;

    /// <summary>Nobody can be met without a name and a country.</summary>
    public static bool NeedToSetProfile => User is { } user && !(user.ContainsKey("displayName") && user.ContainsKey("country"));

    /// <summary>What keeps the player out of a place that opens with this level; null when they may come in.</summary>
    public static Situation? SituationFrom(int level) =>
        !FirebaseRemoteConfigMgr.SocialServices || UserLevel < level ? Situation.Locked
        : FirebaseManager.IsOffline ? Game.Current.Find<ICloud>() is { IsServerOutdated: true } ? Situation.Outdated : Situation.Offline
        : User is null ? Situation.Waiting
        : NeedToSetProfile ? Situation.Unnamed
        : null;

    static string Text(string field) => User?.GetString(field) ?? "";
}
