using Trillium.Engine;

namespace Trillium.Social;

/// <summary>The last sign-in on this device. The next start returns to that account.</summary>
public sealed record LastLoginInfo(SignInType SignInType, string FirebaseUserId)
{
    static readonly Stored<string> type = new("SocialServices_LastSignInType", "", StorageScope.Device);
    static readonly Stored<string> user = new("SocialServices_LastFirebaseUserId", "", StorageScope.Device);

    /// <summary>Null if there is none. Set it to null to forget the last sign-in.</summary>
    public static LastLoginInfo? Saved
    {
        get => Enum.TryParse<SignInType>(type.Value, out var savedType) && Enum.IsDefined(savedType) ? new(savedType, user.Value) : null;
        set
        {
            if (value is null)
            {
                type.Delete();
                user.Delete();
            }
            else (type.Value, user.Value) = (value.SignInType.ToString(), value.FirebaseUserId);
            if (Game.Current.Find<DataFolder>() is { } folder) folder.Account = value?.FirebaseUserId ?? "";
        }
    }
}
