using Trillium.Engine;

namespace Trillium.Social;

/// <summary>The account that the player uses on this device, and how they have signed in to it. Each cloud has its own. Only the player's decisions
/// replace or delete it: a cloud that does not know the account any more may be running with an older backup.</summary>
public sealed record LastLoginInfo(SignInType SignInType, string AccountId)
{
    static readonly StoredPerCloud<string> signInType = new("SocialServices_LastSignInType", "", hasLegacyValue: true),
        accountId = new("SocialServices_LastFirebaseUserId", "", hasLegacyValue: true);

    /// <summary>Whether a cloud with an id has accepted the account that an earlier version stored without its cloud.</summary>
    static readonly Stored<bool> isLegacyAccepted = new("SocialServices_IsLastUserAccepted", false, StorageScope.Device);

    /// <summary>Whether <see cref="Saved"/> is an account of another cloud. The connected one may know it, too: a device can have the same account in
    /// several clouds.</summary>
    public static bool IsOfOtherCloud => accountId.IsLegacy && isLegacyAccepted.Value;

    /// <summary>The sign-in to the connected cloud; null if there is none. Set it to null to forget it.</summary>
    public static LastLoginInfo? Saved
    {
        get => Enum.TryParse<SignInType>(signInType.Value, out var savedType) && Enum.IsDefined(savedType) ? new(savedType, accountId.Value) : null;
        set
        {
            (signInType.Value, accountId.Value) = (value?.SignInType.ToString() ?? "", value?.AccountId ?? "");
            if (value is not null && value.AccountId == accountId.LegacyValue) isLegacyAccepted.Value = FirebaseManager.CloudId.Length > 0;
            if (Game.Current.Find<DataFolder>() is { } folder) folder.Account = value?.AccountId ?? "";
        }
    }
}
