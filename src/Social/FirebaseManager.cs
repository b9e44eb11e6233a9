using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>The way to the cloud. Until it is open, who asks the cloud is refused at once.</summary>
public sealed class FirebaseManager
{
    const float RetryInitDelayTime = 60;

    bool isInitialized, hasFailed;
    Routine? connecting;

    public static FirebaseManager I => Game.Current.Get(() => new FirebaseManager());

    public static bool IsInitialized => I.isInitialized;

    /// <summary>It was tried, and nobody answered, or the line has been cut since.</summary>
    public static bool IsOutOfReach => I.hasFailed || Game.Current.Find<ICloud>() is { IsCut: true };

    /// <summary>The time by which all is dated that lies in the cloud.</summary>
    public static DateTimeOffset Now => Game.Current.Get<ICloud>().Now;

    /// <summary>Calls back once the cloud is reached: at once when it is. Until then it is tried again every minute.</summary>
    public void WhenInitialized(Action callback)
    {
        if (isInitialized)
        {
            callback();
            return;
        }
        SocialListener.I.OnFirebaseInitialized += Call;
        if (connecting is not { IsRunning: true }) connecting = Game.Current.Scope.Run(Connect(), "The way to the cloud");

        void Call()
        {
            SocialListener.I.OnFirebaseInitialized -= Call;
            callback();
        }
    }

    /// <summary>Renames the player in the account itself, which others see by it.</summary>
    public void ChangeDisplayName(string name, Action<bool> callback)
    {
        if (!LoginManager.IsLoggedIn)
        {
            Log.Warn("User not logged in.");
            callback(false);
            return;
        }
        Game.Current.Get<ICloud>().Accounts.Rename(name, answer =>
        {
            if (answer.Succeeded) LoginManager.I.Renamed(answer.Value);
            else Log.Warn("OnChangeDisplayName failed.");
            callback(answer.Succeeded);
        });
    }

    /// <summary>Somebody has tried to reach the cloud, with this outcome.</summary>
    internal void OnFirebaseInitialized(bool success)
    {
        var isNews = success && !isInitialized;
        (isInitialized, hasFailed) = (success, !success);
        if (isNews) Guard.Tell("What waited for the cloud", SocialListener.I.OnFirebaseInitialized, told => told());
    }

    /// <summary>When the line comes back, nobody has to wait any longer.</summary>
    static IEnumerator<Wait> Rest()
    {
        var (wakes, clock, cloud) = (false, Game.Current.Clock, Game.Current.Get<ICloud>());
        var (end, wasCut) = (clock.Real + RetryInitDelayTime, cloud.IsCut);
        void Wake() => wakes = true;
        TimeServerManager.I.ConnectivityChanged += Wake;
        yield return Wait.Until(() => wakes || clock.Real >= end || (wasCut && !cloud.IsCut));
        TimeServerManager.I.ConnectivityChanged -= Wake;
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
            Log.Warn("Could not resolve all Firebase dependencies: Unavailable");
            yield return Wait.For(Rest());
        }
    }
}
