namespace Trillium.Ports;

public sealed class NoIdentityProvider : IIdentityProvider
{
    public void SignIn(Action<Identity?> answer) => Port.Answer(answer, null);
    public void SignOut(Action signedOut) => Port.Answer(signedOut);
}
