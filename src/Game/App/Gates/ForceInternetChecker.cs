using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Stops the game while it may only be played with a network and there is none. The settings decide; usually it may.</summary>
public sealed class ForceInternetChecker : Node
{
    public const string PopUp = "StateForceInternet";
    const float Every = 2;

    protected override void OnStart() => Run(Watch());

    static IEnumerator<Wait> Watch()
    {
        yield return Wait.Until(() => FirebaseRemoteConfigMgr.IsFinish);
        while (FirebaseRemoteConfigMgr.ForceInternetToPlay)
        {
            // Not in the middle of something that would then close this popup in place of its own.
            yield return Wait.Until(() => !TimeServerManager.CheckInternetConnection() && !StateManager.I.IsShielded);
            StateManager.I.LoadPopup(PopUp);
            yield return Wait.Seconds(Every);
        }
    }
}
