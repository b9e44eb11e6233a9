namespace Trillium.Social;

public static class SignInConst
{
    /// <summary>The fields of a user's document that contain the user's ids, by type of sign-in.</summary>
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

    /// <summary>The cloud's ids of the identity providers, by type of sign-in.</summary>
    public static IReadOnlyDictionary<SignInType, string> SignInProviderKeys { get; } = new Dictionary<SignInType, string>
    {
        [SignInType.Facebook] = "facebook.com",
        [SignInType.Apple] = "apple.com",
        [SignInType.GameCenter] = "gamecenter.apple.com",
        [SignInType.OpenPass] = "openpass",
    };
}
