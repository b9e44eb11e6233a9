namespace Trillium.Ports;

/// <summary>Signs players in by an account they have elsewhere.</summary>
public interface IIdentityProvider
{
    /// <summary>Answers null when the player turned back or it failed.</summary>
    void SignIn(Action<Identity?> answer);
    void SignOut(Action signedOut);
}
