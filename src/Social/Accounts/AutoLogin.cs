using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Keeps the player signed in, with the account that this device used last, otherwise with the device's own. Runs in the background; if
/// sign-ins fail, retries with growing delays.</summary>
public static class AutoLogin
{
    const float MinRetryDelay = 2, MaxRetryDelay = 60;

    static bool NeedsSignIn => FirebaseManager.IsInitialized && !LoginManager.IsLoggingIn
        && (!LoginManager.IsLoggedIn || LoginManager.HasFailed || UserManager.I.CurrentUser is null);

    public static void Start()
    {
        FirebaseManager.I.WhenInitialized(SignIn);
        Game.Current.Scope.Run(KeepSignedIn(), "Automatic sign-in");
    }

    static void SignIn() =>
        LoginManager.I.SignIn(SignInType.Guest, guestId: LastLoginInfo.Saved?.FirebaseUserId ?? Game.Current.Get<DataFolder>().Account);

    static IEnumerator<Wait> KeepSignedIn()
    {
        var retryDelay = MinRetryDelay;
        while (true)
        {
            yield return Wait.RealSeconds(retryDelay);
            // Do not try while the connection is lost, and keep the delay short, so that the player is signed in soon after it is restored.
            var shouldSignIn = NeedsSignIn && !FirebaseManager.IsOffline;
            retryDelay = shouldSignIn ? Math.Min(retryDelay * 2, MaxRetryDelay) : MinRetryDelay;
            if (shouldSignIn) SignIn();
        }
    }
}
