using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Keeps a user signed in, with the account that this device used last or its own one. Runs in the background, and retries with growing
/// delays if the cloud cannot be reached.</summary>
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
            // A lost connection is no rejection: retry soon after it is restored.
            var canSignIn = NeedsSignIn && !FirebaseManager.IsOffline;
            retryDelay = canSignIn ? Math.Min(retryDelay * 2, MaxRetryDelay) : MinRetryDelay;
            if (canSignIn) SignIn();
        }
    }
}
