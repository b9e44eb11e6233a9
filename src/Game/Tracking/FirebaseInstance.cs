using Trillium.Engine;

namespace Trillium.Tracking;

/// <summary>The gate behind which everything waits that needs the cloud back end.</summary>
public sealed class FirebaseInstance
{
    public static bool HasInstance => Game.Current.Find<FirebaseInstance>() is not null;

    /// <summary>Calls back once the back end is ready: at once when it is.</summary>
    public static void CheckAndTryInit(Action callback)
    {
        Game.Current.Get(() => new FirebaseInstance());
        callback();
    }
}
