using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>Who speaks to the cloud. A request that is under way while somebody signs in or out belongs to who was signed in when it was
/// sent.</summary>
public interface IAccounts
{
    /// <summary>Null until somebody has signed in.</summary>
    CloudUser? User { get; }

    void SignInAnonymously(Action<Answer<CloudUser>> answer);

    /// <param name="accessToken">What the function "generateAccessToken" answered.</param>
    void SignIn(string accessToken, Action<Answer<CloudUser>> answer);
    void SignIn(Credential credential, Action<Answer<CloudUser>> answer);

    /// <summary>From now on the credential's owner opens this account, too.</summary>
    void Link(Credential credential, Action<Answer<CloudUser>> answer);
    void Rename(string displayName, Action<Answer<CloudUser>> answer);

    /// <summary>Proves to others for a while who is signed in.</summary>
    void IdToken(Action<Answer<string>> answer);
    void SignOut();
}
