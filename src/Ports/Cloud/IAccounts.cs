using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>Signs users in and out of the cloud, and changes their accounts.</summary>
public interface IAccounts
{
    /// <summary>The signed-in user; null if nobody is signed in.</summary>
    CloudUser? User { get; }

    void SignInAnonymously(Action<Answer<CloudUser>> callback);

    /// <param name="accessToken">Token from the cloud function "generateAccessToken", or a code that another device of the player shows.</param>
    void SignIn(string accessToken, Action<Answer<CloudUser>> callback);
    void SignIn(Credential credential, Action<Answer<CloudUser>> callback);

    /// <summary>Lets the credential's owner sign in to this account, too.</summary>
    void Link(Credential credential, Action<Answer<CloudUser>> callback);

    /// <summary>Returns arguments with which a cloud function can verify the credential. They are valid only for the current connection.</summary>
    Fields CreateProof(Credential credential);

    /// <summary>Requests a token that proves the user's identity to other services.</summary>
    void GetIdToken(Action<Answer<string>> callback);
    void SignOut();
}
