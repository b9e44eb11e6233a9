namespace Trillium.Social;

public static class SignInConst
{
    /// <summary>The field of a player's document that holds who they are there.</summary>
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

    /// <summary>The cloud's names for those who vouch for a player.</summary>
    public static IReadOnlyDictionary<SignInType, string> SignInProviderKeys { get; } = new Dictionary<SignInType, string>
    {
        [SignInType.Facebook] = "facebook.com",
        [SignInType.Apple] = "apple.com",
        [SignInType.GameCenter] = "gamecenter.apple.com",
        [SignInType.OpenPass] = "openpass",
    };
}
