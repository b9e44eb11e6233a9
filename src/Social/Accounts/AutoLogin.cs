using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Keeps the player signed in.</summary>
public static class AutoLogin
{
    const float MinRetryDelaySeconds = 2, MaxRetryDelaySeconds = 60;

    /// <summary>Does nothing if the settings switch the social services off. Call this once they are known.</summary>
    public static void Start()
    {
        if (!FirebaseRemoteConfigMgr.SocialServices) return;
        FirebaseManager.I.WhenInitialized(() => LoginManager.I.SignInAgain());
        Game.Current.Scope.Run(KeepSignedIn(), "Automatic sign-in");
    }

    static IEnumerator<Wait> KeepSignedIn()
    {
        var retryDelaySeconds = MinRetryDelaySeconds;
        while (true)
        {
            yield return Wait.RealSeconds(retryDelaySeconds);
            // Keep the delay short while the connection is lost, so that the player is signed in soon after it returns.
            var shouldSignIn = FirebaseManager.IsInitialized && !FirebaseManager.IsOffline && !LoginManager.IsLoggingIn
                && (LoginManager.NeedsSignIn || LoginManager.UsesSubstitute);
            retryDelaySeconds = shouldSignIn ? Math.Min(retryDelaySeconds * 2, MaxRetryDelaySeconds) : MinRetryDelaySeconds;
            if (shouldSignIn) LoginManager.I.SignInAgain();
        }
    }
}
