using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Offers a newer version of the game, at most once a run and only when the settings want it.</summary>
public sealed class ForceUpdateChecker
{
    public const string PopUp = "StateForceUpdate";

    bool isUpdateAvailable;
    bool didShow;

    /// <summary>Asks the store at once.</summary>
    public ForceUpdateChecker() => Game.Current.Find<IStorePage>()?.AskForUpdate(isNewer => isUpdateAvailable = isNewer);

    public static ForceUpdateChecker I => Game.Current.Get(() => new ForceUpdateChecker());

    /// <summary>The offer cannot be declined.</summary>
    public static bool IsRequired => FirebaseRemoteConfigMgr.ForceUpdate == 2;

    /// <summary>Opens the popup if there is reason to; null if not.</summary>
    public PopUp? CheckNeedToUpdate()
    {
        if (didShow || !isUpdateAvailable || FirebaseRemoteConfigMgr.ForceUpdate is not (1 or 2)) return null;
        didShow = true;
        return StateManager.I.LoadPopup(PopUp);
    }
}
