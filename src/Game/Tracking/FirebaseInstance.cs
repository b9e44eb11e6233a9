using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Everything that needs the cloud back end waits behind this gate.</summary>
public sealed class FirebaseInstance
{
    readonly List<Action> waiting = [];
    bool isConnected, isConnecting;

    static FirebaseInstance I => Game.Current.Get(() => new FirebaseInstance());

    public static bool HasInstance => I.isConnected;

    /// <summary>Calls back once the back end is ready: at once when it is. Where it cannot be reached, the next call tries again for all.</summary>
    public static void CheckAndTryInit(Action callback) => I.Wait(callback);

    void Wait(Action callback)
    {
        if (isConnected)
        {
            callback();
            return;
        }
        waiting.Add(callback);
        if (isConnecting) return;
        isConnecting = true;
        Game.Current.Get<ICloud>(() => new LocalCloud()).Connect(OnConnected);
    }

    void OnConnected(bool isAvailable)
    {
        (isConnecting, isConnected) = (false, isAvailable);
        if (!isAvailable)
        {
            Log.Error("The cloud back end cannot be used");
            return;
        }
        Action[] callbacks = [.. waiting];
        waiting.Clear();
        foreach (var callback in callbacks) Guard.Try("Something that waited for the cloud back end", callback);
    }
}
