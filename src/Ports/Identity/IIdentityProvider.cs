namespace Trillium.Ports;

/// <summary>Who signed in: the provider's own name for the person, and a proof that the back end can check.</summary>
public sealed record Identity(string Subject, string Email, string Proof);

/// <summary>Signs players in by an account they have elsewhere.</summary>
public interface IIdentityProvider
{
    /// <summary>Answers null when the player turned back or it failed.</summary>
    void SignIn(Action<Identity?> answer);
    void SignOut(Action signedOut);
}
