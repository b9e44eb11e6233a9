using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Type and account of the last sign-in on this device. The next start of the game returns to that account.</summary>
public sealed record LastLoginInfo(SignInType SignInType, string AccountId)
{
    static readonly Stored<string> signInType = new("SocialServices_LastSignInType", "", StorageScope.Device);
    static readonly Stored<string> accountId = new("SocialServices_LastFirebaseUserId", "", StorageScope.Device);

    /// <summary>The stored sign-in; null if there is none. Set it to null to forget the last one.</summary>
    public static LastLoginInfo? Saved
    {
        get => Enum.TryParse<SignInType>(signInType.Value, out var savedType) && Enum.IsDefined(savedType) ? new(savedType, accountId.Value) : null;
        set
        {
            if (value is null)
            {
                signInType.Delete();
                accountId.Delete();
            }
            else (signInType.Value, accountId.Value) = (value.SignInType.ToString(), value.AccountId);
            if (Game.Current.Find<DataFolder>() is { } folder) folder.Account = value?.AccountId ?? "";
        }
    }
}
