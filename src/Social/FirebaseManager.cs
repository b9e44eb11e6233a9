using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Connects to the cloud. Until it is reached, requests fail immediately.</summary>
public sealed class FirebaseManager
{
    const float RetryDelaySeconds = 60;

    bool isInitialized, hasFailed;
    Routine? connectRoutine;

    public static FirebaseManager I => Game.Current.Get(() => new FirebaseManager());

    /// <summary>Whether the cloud has been reached since the game was started. It may be offline now.</summary>
    public static bool IsInitialized => I.isInitialized;

    /// <summary>Whether the cloud cannot be reached, or its server is outdated.</summary>
    public static bool IsOffline => I.hasFailed || Game.Current.Find<ICloud>() is { IsOffline: true };

    /// <summary>Id of the connected cloud, see <see cref="ICloud.Id"/>. A value that other clouds must not use is a
    /// <see cref="StoredPerCloud{T}"/>.</summary>
    public static string CloudId => Game.Current.Find<ICloud>()?.Id ?? "";

    /// <summary>The cloud's time. While it is unknown, the device's time.</summary>
    public static DateTimeOffset Now => Game.Current.Get<ICloud>().Now;

    /// <summary>Connects to the cloud, with retries, and calls back when it has been reached.</summary>
    public void WhenInitialized(Action callback)
    {
        if (isInitialized)
        {
            callback();
            return;
        }
        SocialListener.I.OnFirebaseInitialized += OnInitialized;
        if (connectRoutine is not { IsRunning: true }) connectRoutine = Game.Current.Scope.Run(Connect(), "Cloud connection");

        void OnInitialized()
        {
            SocialListener.I.OnFirebaseInitialized -= OnInitialized;
            callback();
        }
    }

    /// <summary>Changes the player's name, which is in their profile.</summary>
    public void ChangeDisplayName(string name, Action<bool> callback) => UserManager.I.UpdateProfile(new() { ["displayName"] = name }, callback);

    /// <summary>Stores whether the cloud was reached. The first success notifies <see cref="SocialListener"/>.</summary>
    internal void OnFirebaseInitialized(bool success)
    {
        var isFirstSuccess = success && !isInitialized;
        (isInitialized, hasFailed) = (success, !success);
        if (isFirstSuccess) SafeCall.Raise("A listener to the cloud connection", SocialListener.I.OnFirebaseInitialized, handler => handler());
    }

    /// <summary>Waits until the next attempt to connect is due.</summary>
    static IEnumerator<Wait> WaitForRetry()
    {
        var (hasConnectivityChanged, clock, cloud) = (false, Game.Current.Clock, Game.Current.Get<ICloud>());
        var (end, wasOffline) = (clock.Real + RetryDelaySeconds, cloud.IsOffline);
        void OnConnectivityChanged() => hasConnectivityChanged = true;
        TimeServerManager.I.ConnectivityChanged += OnConnectivityChanged;
        yield return Wait.Until(() => hasConnectivityChanged || clock.Real >= end || (wasOffline && !cloud.IsOffline));
        TimeServerManager.I.ConnectivityChanged -= OnConnectivityChanged;
    }

    IEnumerator<Wait> Connect()
    {
        while (!isInitialized)
        {
            bool? isAvailable = null;
            Game.Current.Get<ICloud>().Connect(answer => isAvailable = answer);
            yield return Wait.Until(() => isAvailable is not null);
            OnFirebaseInitialized(isAvailable == true);
            if (isInitialized) yield break;
            // The connection has logged the reason as a warning.
            Log.Info("Could not resolve all Firebase dependencies: Unavailable");
            yield return Wait.For(WaitForRetry());
        }
    }
}
