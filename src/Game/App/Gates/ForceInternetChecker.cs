using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Blocks the game while there is no network, if the settings require one. By default they do not.</summary>
public sealed class ForceInternetChecker : Node
{
    public const string PopUp = "StateForceInternet";
    const float CheckInterval = 2;

    protected override void OnStart() => Run(Watch());

    static IEnumerator<Wait> Watch()
    {
        yield return Wait.Until(() => FirebaseRemoteConfigMgr.IsFinish);
        while (FirebaseRemoteConfigMgr.ForceInternetToPlay)
        {
            // Wait for running transitions: they could close this popup instead of their own.
            yield return Wait.Until(() => !TimeServerManager.CheckInternetConnection() && !StateManager.I.IsInputBlocked);
            StateManager.I.LoadPopup(PopUp);
            yield return Wait.Seconds(CheckInterval);
        }
    }
}
