using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Whom this device signed in last, and how. The next start returns to that account.</summary>
public sealed record LastLoginInfo(SignInType SignInType, string FirebaseUserId)
{
    static readonly Stored<string> type = new("SocialServices_LastSignInType", "", Fate.Device);
    static readonly Stored<string> user = new("SocialServices_LastFirebaseUserId", "", Fate.Device);

    /// <summary>Null when nobody is remembered. Setting null forgets.</summary>
    public static LastLoginInfo? Kept
    {
        get => Enum.TryParse<SignInType>(type.Value, out var known) && Enum.IsDefined(known) ? new(known, user.Value) : null;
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
