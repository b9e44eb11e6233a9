using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Signs the player in and out. Only one sign-in runs at a time; signing out cancels it.</summary>
public sealed class LoginManager
{
    /// <summary>Requested for an account that nobody has used yet. The cloud decides how long it keeps it.</summary>
    static readonly TimeSpan requestedLifetime = TimeSpan.FromDays(30);

    CloudUser? user;
    Scope? signInScope;
    bool hasFailed;
    /// <summary>Id of the cloud to which the user has signed in.</summary>
    string cloudId = "";

    public static LoginManager I => Game.Current.Get(() => new LoginManager());

    /// <summary>Null while nobody is signed in.</summary>
    public static CloudUser? CurrentUser => I.user;
    /// <summary>Also true while the user's document is still being loaded, or if that failed.</summary>
    public static bool IsLoggedIn => CurrentUser is not null;
    public static bool IsLoggingIn => I.signInScope is not null;

    /// <summary>Whether the last attempt to sign in has failed. <see cref="AutoLogin"/> then tries again.</summary>
    public static bool HasFailed => I.hasFailed;

    /// <summary>Whether the game has reconnected to another cloud, for example because the server was started with other data.</summary>
    public static bool HasCloudChanged => IsLoggedIn && I.cloudId != FirebaseManager.CloudId;

    /// <summary>The available identity providers.</summary>
    public Dictionary<SignInType, IIdentityProvider> Providers { get; } = [];

    static IAccounts Accounts => Game.Current.Get<ICloud>().Accounts;

    /// <summary>Tries to sign in, then raises <see cref="SocialListener.OnLoggedIn"/>. Does nothing while another sign-in runs.</summary>
    /// <param name="identity">Identity that the provider has confirmed; null to ask the provider first.</param>
    /// <param name="accountId">For <see cref="SignInType.Guest"/>: id of an existing account, or a name for another account of this device. If empty,
    /// the device's own account is used.</param>
    public void SignIn(SignInType type, Identity? identity = null, string accountId = "")
    {
        if (IsLoggingIn)
        {
            Log.Warn("SignIn: Is logging in");
            return;
        }
        signInScope = new("Sign-in");
        if (!FirebaseManager.IsInitialized)
        {
            Fail("SignIn: Please wait to Firebase App initiatlized.");
            return;
        }
        signInScope.Run(type switch
        {
            SignInType.Anonymous => CompleteSignIn(type, new(Accounts.SignInAnonymously)),
            SignInType.Guest => SignInAsGuest(accountId),
            _ => SignInWithProvider(type, identity),
        });
    }

    /// <summary>Asks a provider for the player's identity, without signing in to the cloud.</summary>
    public void AuthToProvider(SignInType type, Action<Identity?> callback)
    {
        if (Providers.TryGetValue(type, out var provider))
        {
            provider.SignIn(callback);
            return;
        }
        Log.Warn("AuthToProvider: wrong type");
        callback(null);
    }

    /// <summary>Links an identity to the player's account, so that the player can also sign in with it. Raises <see cref="SocialListener.OnLinked"/>
    /// at the end.</summary>
    public void LinkToProvider(SignInType type, Identity identity)
    {
        var previousUser = user;
        Accounts.Link(CreateCredential(type, identity), answer =>
        {
            if (!answer.Succeeded || user?.Id != previousUser?.Id)
            {
                Log.Warn($"CoLinkToProvider encountered an error: {answer.Error ?? "another player has signed in"}");
                Notify(false);
                return;
            }
            user = answer.Value;
            var changes = GetIdFields(type, user);
            changes["ttl"] = Marker.Delete;
            UserManager.I.UpdateProfile(changes, Notify);
        });

        static void Notify(bool success) => SafeCall.Raise("A listener to links", SocialListener.I.OnLinked, handler => handler(success));
    }

    public void SignOut()
    {
        signInScope?.Cancel();
        signInScope = null;
        Accounts.SignOut();
        user = null;
        UserManager.I.ClearCurrentUser();
        LastLoginInfo.Saved = null;
        SafeCall.Raise("A listener to sign-outs", SocialListener.I.OnLoggedOut, handler => handler());
        Log.Info("User signed out successfully.");
    }

    /// <summary>Signs out if the account was deleted or no longer knows this device. <see cref="AutoLogin"/> then signs in again.</summary>
    internal static void OnCloudError(string? error)
    {
        // Another cloud does not know the account. Signing out would forget the one that the player has there.
        if (error == CloudClient.AccountGone && IsLoggedIn && !HasCloudChanged) I.SignOut();
    }

    /// <summary>Call this when the account's name was changed in the cloud.</summary>
    internal void OnRenamed(CloudUser newUser)
    {
        if (user?.Id == newUser.Id) user = newUser;
    }

    IEnumerator<Wait> SignInAsGuest(string accountId)
    {
        var uid = accountId.Length > 0 ? accountId : Game.Current.Get<DataFolder>().DeviceId;
        var tokenRequest = new Request<Fields>(onAnswer =>
            Game.Current.Get<ICloud>().Functions.Call(CloudFunction.GenerateAccessToken, new() { ["uid"] = uid }, onAnswer));
        yield return tokenRequest;
        if (tokenRequest.Value?.GetString("accessToken") is { Length: > 0 } token)
        {
            yield return Wait.For(CompleteSignIn(SignInType.Guest, new(onAnswer => Accounts.SignIn(token, onAnswer))));
            yield break;
        }
        // No token means that the account is deleted or does not know this device, as at the first connection to a server: use the device's own
        // account next time.
        if (accountId.Length > 0 && tokenRequest.Succeeded) LastLoginInfo.Saved = null;
        else Log.Warn($"SignInWithGuest: get accesstoken failed. {tokenRequest.Error}");
        Finish(false);
    }

    IEnumerator<Wait> SignInWithProvider(SignInType type, Identity? identity)
    {
        var isWaiting = identity is null;
        if (isWaiting) AuthToProvider(type, result => (identity, isWaiting) = (result, false));
        yield return Wait.Until(() => !isWaiting);
        if (identity is null) Fail($"SignInWith{type} encountered an error");
        else if (type == SignInType.Device) yield return Wait.For(CompleteSignIn(type, new(onAnswer => Accounts.SignIn(identity.Secret, onAnswer))));
        else yield return Wait.For(CompleteSignIn(type, new(onAnswer => Accounts.SignIn(CreateCredential(type, identity), onAnswer))));
    }

    /// <summary>Waits for the sign-in, then loads the user's document and updates it if necessary.</summary>
    IEnumerator<Wait> CompleteSignIn(SignInType type, Request<CloudUser> signInRequest)
    {
        yield return signInRequest;
        if (!signInRequest.Succeeded)
        {
            Fail($"SignInWith{type} encountered an error: {signInRequest.Error}");
            yield break;
        }
        (user, cloudId) = (signInRequest.Value!, FirebaseManager.CloudId);
        LastLoginInfo.Saved = new(type, user.Id);
        var userManager = UserManager.I;
        var userRequest = new Request<Document>(userManager.LoadUser);
        yield return userRequest;
        if (!userRequest.Succeeded)
        {
            Fail("OnSignedIn LoadUser failed.");
            yield break;
        }
        Log.Info($"User signed in successfully: {user.Id}. HasUser: {userRequest.Value!.Exists}");
        var changes = GetIdFields(type, user);
        changes["firebaseUserId"] = user.Id;
        var isUnused = userManager.IsEmptyAccount && !SignInConst.SignInProviderKeys.ContainsKey(type);
        if (isUnused && !userManager.HasTtl) changes["ttl"] = Timestamp.From(FirebaseManager.Now + requestedLifetime);
        else if (!isUnused && userManager.HasTtl) changes["ttl"] = Marker.Delete;
        if (changes.Any(change => !Equals(userManager.CurrentUser?.Find(change.Key), change.Value)))
        {
            bool? isWritten = null;
            userManager.UpdateProfile(changes, success => isWritten = success);
            yield return Wait.Until(() => isWritten is not null);
            if (isWritten == false)
            {
                Fail("OnSignedIn UpdateProfile failed.");
                yield break;
            }
        }
        Finish(true);
    }

    void Fail(string reason)
    {
        Log.Warn(reason);
        Finish(false);
    }

    void Finish(bool success)
    {
        (signInScope, hasFailed) = (null, !success);
        SafeCall.Raise("A listener to sign-ins", SocialListener.I.OnLoggedIn, handler => handler(success));
    }

    static Credential CreateCredential(SignInType type, Identity identity) => new(SignInConst.SignInProviderKeys[type], identity.Secret);

    /// <summary>Returns the user's id for this type of sign-in, as a field of the user's document; empty if unknown.</summary>
    static Fields GetIdFields(SignInType type, CloudUser user)
    {
        var id = SignInConst.SignInProviderKeys.TryGetValue(type, out var providerId)
            ? user.Providers.LastOrDefault(entry => entry.ProviderId == providerId)?.UserId
            : user.Id;
        return id is null ? [] : new() { [SignInConst.SignInUserKeys[type]] = id };
    }
}
