using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Offers a newer version of the game if the settings say so, at most once per run.</summary>
public sealed class ForceUpdateChecker
{
    public const string PopUp = "StateForceUpdate";

    bool isUpdateAvailable;
    bool didShow;

    /// <summary>Requests the newest version from the store.</summary>
    public ForceUpdateChecker() => Game.Current.Find<IStorePage>()?.CheckForUpdate(isNewer => isUpdateAvailable = isNewer);

    public static ForceUpdateChecker I => Game.Current.Get(() => new ForceUpdateChecker());

    /// <summary>Whether the player cannot decline the update.</summary>
    public static bool IsRequired => FirebaseRemoteConfigMgr.ForceUpdate == 2;

    /// <summary>Opens and returns the popup if an update should be offered; else returns null.</summary>
    public PopUp? CheckNeedToUpdate()
    {
        if (didShow || !isUpdateAvailable || FirebaseRemoteConfigMgr.ForceUpdate is not (1 or 2)) return null;
        didShow = true;
        return StateManager.I.LoadPopup(PopUp);
    }
}
