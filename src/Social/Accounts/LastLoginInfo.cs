using Trillium.Engine;

namespace Trillium.Social;

/// <summary>The account that the player uses on this device, and how they have signed in to it. Each cloud has its own. Only the player's decisions
/// replace or delete it: a cloud that does not know the account any more may be running with an older backup.</summary>
public sealed record LastLoginInfo(SignInType SignInType, string AccountId)
{
    static readonly StoredPerCloud<string> signInType = new("SocialServices_LastSignInType", "", hasLegacyValue: true),
        accountId = new("SocialServices_LastFirebaseUserId", "", hasLegacyValue: true);

    /// <summary>The sign-in to the connected cloud; null if there is none. Set it to null to forget it.</summary>
    public static LastLoginInfo? Saved
    {
        get => Enum.TryParse<SignInType>(signInType.Value, out var savedType) && Enum.IsDefined(savedType) ? new(savedType, accountId.Value) : null;
        set
        {
            (signInType.Value, accountId.Value) = (value?.SignInType.ToString() ?? "", value?.AccountId ?? "");
            if (value is not null && value.AccountId == accountId.LegacyValue)
            {
                signInType.DeleteLegacyValue();
                accountId.DeleteLegacyValue();
            }
            if (Game.Current.Find<DataFolder>() is { } folder) folder.Account = value?.AccountId ?? "";
        }
    }
}
