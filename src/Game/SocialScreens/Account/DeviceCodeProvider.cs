using Trillium.Engine;
using Trillium.Ports;
using ProvenIdentity = Trillium.Ports.Identity;

namespace Trillium.SocialScreens;

/// <summary>Signs the player in by a code that another of their devices shows.</summary>
public sealed class TypedCode : IIdentityProvider
{
    public void SignIn(Action<ProvenIdentity?> answer) => Game.Current.Scope.Run(Ask(answer), "Typing a code");
    public void SignOut(Action signedOut) => Game.Current.Post(signedOut);

    static IEnumerator<Wait> Ask(Action<ProvenIdentity?> answer)
    {
        var question = SocialPopUpManager.ShowPopUp(new SocialPopUpTypeCode());
        yield return question.Closed;
        answer(question.Identity);
    }
}
