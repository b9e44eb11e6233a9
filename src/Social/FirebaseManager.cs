using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Opens the way to the cloud, and tries again for as long as it stays closed. Until it is open, who asks is refused at once.</summary>
public sealed class FirebaseManager
{
    const float RetryInitDelayTime = 60;

    bool isInitialized;

    public static FirebaseManager I => Game.Current.Get(() => new FirebaseManager());

    public static bool IsInitialized => I.isInitialized;

    public void Start() => Game.Current.Scope.Run(Connect(), "The way to the cloud");

    /// <summary>Somebody has tried to reach the cloud, with this outcome.</summary>
    public void OnFirebaseInitialized(bool success)
    {
        var isNews = success && !isInitialized;
        isInitialized = success;
        if (isNews) Guard.Tell("A listener to the cloud", SocialListener.I.OnFirebaseInitialized, told => told());
    }

    /// <summary>Renames the player in the account itself, which others see by it.</summary>
    public void ChangeDisplayName(string name, Action<bool> callback)
    {
        if (!LoginManager.IsLoggedIn)
        {
            Logger.LogError("User not logged in.");
            callback(false);
            return;
        }
        Game.Current.Get<ICloud>().Accounts.Rename(name, answer =>
        {
            if (answer.Succeeded) LoginManager.I.Renamed(answer.Value);
            else Logger.LogError("OnChangeDisplayName failed.");
            callback(answer.Succeeded);
        });
    }

    IEnumerator<Wait> Connect()
    {
        while (!isInitialized)
        {
            bool? isAvailable = null;
            if (!Guard.Try("FirebaseManager: InitFirebaseApp", () => Game.Current.Get<ICloud>().Connect(answer => isAvailable = answer)))
                isAvailable = false;
            yield return Wait.Until(() => isAvailable is not null);
            if (isAvailable == false) Logger.LogError("Could not resolve all Firebase dependencies: Unavailable");
            OnFirebaseInitialized(isAvailable == true);
            if (!isInitialized) yield return Wait.RealSeconds(RetryInitDelayTime);
        }
    }
}
