namespace Trillium.Social;

public static class SignInConst
{
    /// <summary>For each type of sign-in, the name of the field in a user's document that contains the user's id there.</summary>
    public static IReadOnlyDictionary<SignInType, string> SignInUserKeys { get; } = new Dictionary<SignInType, string>
    {
        [SignInType.Anonymous] = "anonymousUserId",
        [SignInType.Guest] = "guestUserId",
        [SignInType.Facebook] = "facebookUserId",
        [SignInType.Apple] = "appleUserId",
        [SignInType.GameCenter] = "gamecenterUserId",
        [SignInType.Device] = "guestUserId",
        [SignInType.OpenPass] = "openpassUserId",
    };

    /// <summary>Ids by which the cloud knows the identity providers. Other types of sign-in need no provider.</summary>
    public static IReadOnlyDictionary<SignInType, string> SignInProviderKeys { get; } = new Dictionary<SignInType, string>
    {
        [SignInType.Facebook] = "facebook.com",
        [SignInType.Apple] = "apple.com",
        [SignInType.GameCenter] = "gamecenter.apple.com",
        [SignInType.OpenPass] = "openpass",
    };
}
