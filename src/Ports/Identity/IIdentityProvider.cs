namespace Trillium.Ports;

/// <summary>Lets players prove who they are, for example with an account of another service.</summary>
public interface IIdentityProvider
{
    /// <summary>Calls back with null if the player cancelled or the sign-in failed.</summary>
    void SignIn(Action<Identity?> callback);
    void SignOut(Action onSignedOut);
}
