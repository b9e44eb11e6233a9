using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Blocks the game while there is no network, if the setting ForceInternetToPlay is on.</summary>
public sealed class ForceInternetChecker : Node
{
    public const string PopUpName = "StateForceInternet";
    const float PopUpInterval = 2;

    protected override void OnStart() => Run(Watch());

    static IEnumerator<Wait> Watch()
    {
        yield return Wait.Until(() => FirebaseRemoteConfigMgr.IsFinished);
        while (FirebaseRemoteConfigMgr.ForceInternetToPlay)
        {
            // Wait while input is blocked, so as not to interrupt a transition.
            yield return Wait.Until(() => !TimeServerManager.CheckInternetConnection() && !StateManager.I.IsInputBlocked);
            StateManager.I.LoadPopup(PopUpName);
            yield return Wait.Seconds(PopUpInterval);
        }
    }
}
