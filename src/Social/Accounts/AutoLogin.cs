using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Keeps somebody signed in: the account that this device had last, else its own. Nothing waits for it; where the cloud cannot be
/// reached it tries again, less and less often.</summary>
public static class AutoLogin
{
    const float Pause = 2, LongestPause = 60;

    static bool IsWanted => FirebaseManager.IsInitialized && !LoginManager.IsLoggingIn
        && (!LoginManager.IsLoggedIn || LoginManager.HasFailed || UserManager.I.CurrentUser is null);

    public static void Start()
    {
        FirebaseManager.I.WhenInitialized(SignIn);
        Game.Current.Scope.Run(KeepSignedIn(), "Signing in again");
    }

    static void SignIn() =>
        LoginManager.I.SignIn(SignInType.Guest, guestId: LastLoginInfo.Kept?.FirebaseUserId ?? Game.Current.Get<DataFolder>().Account);

    static IEnumerator<Wait> KeepSignedIn()
    {
        var pause = Pause;
        while (true)
        {
            yield return Wait.RealSeconds(pause);
            // Who cannot be reached refuses nobody: the next try follows soon after the line is back.
            var isWanted = IsWanted && !FirebaseManager.IsOutOfReach;
            pause = isWanted ? Math.Min(pause * 2, LongestPause) : Pause;
            if (isWanted) SignIn();
        }
    }
}
