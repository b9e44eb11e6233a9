using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Offers a newer version of the game if the setting ForceUpdate is 1 or 2.</summary>
public sealed class ForceUpdateChecker
{
    public const string PopUpName = "StateForceUpdate";

    bool isUpdateAvailable;
    bool wasOffered;

    /// <summary>Checks whether there is a newer version.</summary>
    public ForceUpdateChecker() => Game.Current.Find<IStorePage>()?.CheckForUpdate(isNewer => isUpdateAvailable = isNewer);

    public static ForceUpdateChecker I => Game.Current.Get(() => new ForceUpdateChecker());

    /// <summary>Whether an available update is required.</summary>
    public static bool IsRequired => FirebaseRemoteConfigMgr.UpdateMode == 2;

    /// <summary>Opens and returns the popup if an update should be offered; else returns null.</summary>
    public PopUp? CheckNeedToUpdate()
    {
        if (wasOffered || !isUpdateAvailable || FirebaseRemoteConfigMgr.UpdateMode is not (1 or 2)) return null;
        wasOffered = true;
        return StateManager.I.LoadPopup(PopUpName);
    }
}
