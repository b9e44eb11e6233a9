using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Keeps the player signed in, with the account that this device used last, otherwise with the device's own.</summary>
public static class AutoLogin
{
    const float MinRetryDelaySeconds = 2, MaxRetryDelaySeconds = 60;

    static bool NeedsSignIn => FirebaseManager.IsInitialized && !LoginManager.IsLoggingIn
        && (!LoginManager.IsLoggedIn || LoginManager.HasFailed || LoginManager.HasCloudChanged || UserManager.I.CurrentUser is null);

    public static void Start()
    {
        FirebaseManager.I.WhenInitialized(SignIn);
        Game.Current.Scope.Run(KeepSignedIn(), "Automatic sign-in");
    }

    static void SignIn() =>
        LoginManager.I.SignIn(SignInType.Guest, accountId: LastLoginInfo.Saved?.AccountId ?? Game.Current.Get<DataFolder>().Account);

    static IEnumerator<Wait> KeepSignedIn()
    {
        var retryDelaySeconds = MinRetryDelaySeconds;
        while (true)
        {
            yield return Wait.RealSeconds(retryDelaySeconds);
            // Keep the delay short while the connection is lost, so that the player is signed in soon after it returns.
            var shouldSignIn = NeedsSignIn && !FirebaseManager.IsOffline;
            retryDelaySeconds = shouldSignIn ? Math.Min(retryDelaySeconds * 2, MaxRetryDelaySeconds) : MinRetryDelaySeconds;
            if (shouldSignIn) SignIn();
        }
    }
}
