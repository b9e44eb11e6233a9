using Trillium.Engine;
using Trillium.Ports;
using ProvenIdentity = Trillium.Ports.Identity;

namespace Trillium.SocialScreens;

/// <summary>Asks for a code shown on another device, which identifies the account to sign in to.</summary>
public sealed class DeviceCodeProvider : IIdentityProvider
{
    public void SignIn(Action<ProvenIdentity?> callback) => Game.Current.Scope.Run(Ask(callback), "Device code");
    public void SignOut(Action onSignedOut) => Game.Current.Post(onSignedOut);

    static IEnumerator<Wait> Ask(Action<ProvenIdentity?> callback)
    {
        var popUp = SocialPopUpManager.ShowPopUp(new SocialPopUpTypeCode());
        yield return popUp.Closed;
        callback(popUp.Identity);
    }
}
