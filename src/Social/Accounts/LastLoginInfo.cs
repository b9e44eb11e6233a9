using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Type and account of the last sign-in on this device. Each cloud has its own, to which the game returns when it meets that cloud
/// again.</summary>
public sealed record LastLoginInfo(SignInType SignInType, string AccountId)
{
    /// <summary>The last sign-in to the connected cloud; null if there is none. Set it to null to forget it.</summary>
    public static LastLoginInfo? Saved
    {
        get
        {
            var (signInType, accountId) = GetValues(FirebaseManager.CloudId);
            // Earlier versions stored one sign-in without its cloud. It may belong to any cloud that has none yet.
            if (!signInType.Exists) (signInType, accountId) = GetValues("");
            return Enum.TryParse<SignInType>(signInType.Value, out var savedType) && Enum.IsDefined(savedType) ? new(savedType, accountId.Value) : null;
        }
        set
        {
            var (signInType, accountId) = GetValues(FirebaseManager.CloudId);
            (signInType.Value, accountId.Value) = (value?.SignInType.ToString() ?? "", value?.AccountId ?? "");
            if (Game.Current.Find<DataFolder>() is { } folder) folder.Account = value?.AccountId ?? "";
        }
    }

    static (Stored<string> SignInType, Stored<string> AccountId) GetValues(string cloudId) =>
        (new("SocialServices_LastSignInType" + cloudId, "", StorageScope.Device),
            new("SocialServices_LastFirebaseUserId" + cloudId, "", StorageScope.Device));
}
