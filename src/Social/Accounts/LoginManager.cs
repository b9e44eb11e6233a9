using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Signs the player in: first as a guest of this device, later also through identity providers. Only one sign-in runs at a time; signing out
/// cancels it.</summary>
public sealed class LoginManager
{
    static readonly TimeSpan unusedAccountLifetime = TimeSpan.FromDays(30);

    CloudUser? user;
    Scope? signInScope;
    bool hasFailed;

    public static LoginManager I => Game.Current.Get(() => new LoginManager());

    /// <summary>Null while nobody is signed in.</summary>
    public static CloudUser? CurrentUser => I.user;
    public static bool IsLoggedIn => CurrentUser is not null;
    public static bool IsLoggingIn => I.signInScope is not null;

    /// <summary>Whether the last sign-in has failed, so that its callers are still waiting for a successful one.</summary>
    public static bool HasFailed => I.hasFailed;

    /// <summary>The identity providers. Signing in with any other one fails.</summary>
    public Dictionary<SignInType, IIdentityProvider> Providers { get; } = [];

    static IAccounts Accounts => Game.Current.Get<ICloud>().Accounts;

    /// <summary>Raises <see cref="SocialListener.OnLoggedIn"/> at the end. While another sign-in runs, its result counts for both.</summary>
    /// <param name="identity">The identity that a provider has confirmed. If null, the provider is asked first.</param>
    /// <param name="guestId">The account to which a guest returns. If empty, the account of this device.</param>
    public void SignIn(SignInType type, Identity? identity = null, string guestId = "")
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
            SignInType.Guest => SignInAsGuest(guestId),
            _ => SignInWithProvider(type, identity),
        });
    }

    /// <summary>Asks a provider for the player's identity, without signing in.</summary>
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

    /// <summary>Links an identity to the player's account, which it can then open, too. Raises <see cref="SocialListener.OnLinked"/> at the
    /// end.</summary>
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
        UserManager.I.Forget();
        LastLoginInfo.Saved = null;
        SafeCall.Raise("A listener to sign-outs", SocialListener.I.OnLoggedOut, handler => handler());
        Log.Info("User signed out successfully.");
    }

    /// <summary>Signs out if the account was deleted, on another device or by the cloud. A new sign-in follows soon.</summary>
    internal static void OnCloudError(string? error)
    {
        if (error == CloudClient.AccountGone && IsLoggedIn) I.SignOut();
    }

    /// <summary>Call this when the account has a new name.</summary>
    internal void OnRenamed(CloudUser newUser)
    {
        if (user?.Id == newUser.Id) user = newUser;
    }

    IEnumerator<Wait> SignInAsGuest(string guestId)
    {
        var uid = guestId.Length > 0 ? guestId : Game.Current.Get<DataFolder>().DeviceId;
        var tokenReply = new Reply<Fields>(answer =>
            Game.Current.Get<ICloud>().Functions.Call(CloudFunction.GenerateAccessToken, new() { ["uid"] = uid }, answer));
        yield return tokenReply;
        if (tokenReply.Value?.GetString("accessToken") is { Length: > 0 } token)
        {
            yield return Wait.For(CompleteSignIn(SignInType.Guest, new(answer => Accounts.SignIn(token, answer))));
            yield break;
        }
        // The cloud does not let this device into that account, so a retry would fail, too: use the device's own account next time.
        if (guestId.Length > 0 && tokenReply.Error != CloudClient.Unreachable) LastLoginInfo.Saved = null;
        Fail($"SignInWithGuest: get accesstoken failed. {tokenReply.Error}");
    }

    IEnumerator<Wait> SignInWithProvider(SignInType type, Identity? identity)
    {
        var isWaiting = identity is null;
        if (isWaiting) AuthToProvider(type, result => (identity, isWaiting) = (result, false));
        yield return Wait.Until(() => !isWaiting);
        if (identity is null) Fail($"SignInWith{type} encountered an error");
        else if (type == SignInType.Device) yield return Wait.For(CompleteSignIn(type, new(answer => Accounts.SignIn(identity.Proof, answer))));
        else yield return Wait.For(CompleteSignIn(type, new(answer => Accounts.SignIn(CreateCredential(type, identity), answer))));
    }

    /// <summary>Waits for the sign-in, loads the user's document and adds missing fields.</summary>
    IEnumerator<Wait> CompleteSignIn(SignInType type, Reply<CloudUser> signInReply)
    {
        yield return signInReply;
        if (!signInReply.Succeeded)
        {
            Fail($"SignInWith{type} encountered an error: {signInReply.Error}");
            yield break;
        }
        user = signInReply.Value!;
        LastLoginInfo.Saved = new(type, user.Id);
        var account = UserManager.I;
        var userReply = new Reply<Document>(account.LoadUser);
        yield return userReply;
        if (!userReply.Succeeded)
        {
            Fail("OnSignedIn LoadUser failed.");
            yield break;
        }
        Log.Info($"User signed in successfully: {user.Id}. HasUser: {userReply.Value!.Exists}");
        var changes = GetIdFields(type, user);
        changes["firebaseUserId"] = user.Id;
        var isEmpty = account.IsEmptyAccount && !SignInConst.SignInProviderKeys.ContainsKey(type);
        if (isEmpty && !account.HasTtl) changes["ttl"] = Timestamp.From(FirebaseManager.Now + unusedAccountLifetime);
        else if (!isEmpty && account.HasTtl) changes["ttl"] = Marker.Delete;
        if (account.CurrentUser?.ContainsKey("firebaseUserId") != true || changes.ContainsKey("ttl"))
        {
            bool? isWritten = null;
            account.UpdateProfile(changes, success => isWritten = success);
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

    static Credential CreateCredential(SignInType type, Identity identity) => new(SignInConst.SignInProviderKeys[type], identity.Proof);

    /// <summary>Returns the user's ids to store for this type of sign-in.</summary>
    static Fields GetIdFields(SignInType type, CloudUser user)
    {
        var id = SignInConst.SignInProviderKeys.TryGetValue(type, out var provider)
            ? user.Providers.LastOrDefault(entry => entry.ProviderId == provider)?.UserId
            : user.Id;
        return id is null ? [] : new() { [SignInConst.SignInUserKeys[type]] = id };
    }
}
