using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Signs the player in and out. Only one sign-in runs at a time; signing out cancels it.</summary>
public sealed class LoginManager
{
    /// <summary>Requested for an account that nobody has used yet. The cloud decides how long it keeps it.</summary>
    static readonly TimeSpan requestedLifetime = TimeSpan.FromDays(30);

    /// <summary>Change to an existing account, whose id it contains. The cloud may have linked the device even if its answer is lost, so the next
    /// sign-ins try that account first.</summary>
    static readonly PendingOperation accountChange = new("AccountChange");

    CloudUser? user;
    Scope? signInScope;
    bool hasFailed;
    /// <summary>Whether the cloud does not know the player's account, but has not confirmed its deletion either.</summary>
    bool isAccountMissing;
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

    /// <summary>Whether nobody is signed in to the connected cloud, or the user's document is missing or has to be read again. The server may have
    /// been started with the data of another cloud.</summary>
    public static bool NeedsSignIn => !IsLoggedIn || HasFailed || HasCloudChanged || UserManager.I.CurrentUser is null || UserManager.I.NeedsLoading;

    /// <summary>Whether another cloud has answered than the one to which the user signed in last.</summary>
    internal static bool HasCloudChanged => I.cloudId != FirebaseManager.CloudId;

    /// <summary>Whether the device's own account replaces the player's for the time being, because the cloud does not know that one. Its server may
    /// run with an older backup for a while.</summary>
    public static bool UsesSubstitute => IsLoggedIn && I.isAccountMissing;

    /// <summary>Whether the cloud has not answered yet if the device may open another account. <see cref="SignInAgain"/> finds out.</summary>
    public static bool IsChangingAccount => accountChange.IsPending;

    /// <summary>The available identity providers.</summary>
    public Dictionary<SignInType, IIdentityProvider> Providers { get; } = [];

    static IAccounts Accounts => Game.Current.Get<ICloud>().Accounts;

    /// <summary>Tries to sign in, then raises <see cref="SocialListener.OnLoggedIn"/>. Does nothing while another sign-in runs.</summary>
    /// <param name="identity">Identity that the provider has confirmed; null to ask the provider first.</param>
    /// <param name="accountId">For <see cref="SignInType.Guest"/>: id of an existing account, or a name for another account of this device. If empty,
    /// the device's own account is used. For the other types: id of the identity's account; empty if unknown.</param>
    public void SignIn(SignInType type, Identity? identity = null, string accountId = "") => Start(() => type switch
    {
        SignInType.Anonymous => CompleteSignIn(type, new(Accounts.SignInAnonymously)),
        SignInType.Guest => SignInAsGuest(accountId.Length > 0 ? accountId : Game.Current.Get<DataFolder>().DeviceId),
        _ => SignInWithProvider(type, identity, accountId),
    });

    /// <summary>Signs in to the account that the player uses on this device. While the cloud does not know it, uses the device's own account
    /// instead.</summary>
    public void SignInAgain()
    {
        var hasSubstitute = UsesSubstitute && !NeedsSignIn;
        Start(() => SignInToKnownAccount(hasSubstitute));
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

    /// <summary>Signs out, and forgets the account on this device.</summary>
    public void SignOut()
    {
        LastLoginInfo.Saved = null;
        accountChange.Complete();
        EndSession();
    }

    void EndSession()
    {
        signInScope?.Cancel();
        signInScope = null;
        Accounts.SignOut();
        user = null;
        UserManager.I.ClearCurrentUser();
        SafeCall.Raise("A listener to sign-outs", SocialListener.I.OnLoggedOut, handler => handler());
        Log.Info("User signed out successfully.");
    }

    /// <summary>Ends the session if the cloud does not know the account or this device any more. <see cref="AutoLogin"/> then signs in
    /// again.</summary>
    internal static void OnCloudError(string? error)
    {
        if (error == CloudClient.AccountGone && IsLoggedIn) I.EndSession();
    }

    void Start(Func<IEnumerator<Wait>> createSteps)
    {
        if (IsLoggingIn)
        {
            Log.Warn("SignIn: Is logging in");
            return;
        }
        (signInScope, isAccountMissing) = (new("Sign-in"), false);
        if (FirebaseManager.IsInitialized) signInScope.Run(createSteps());
        else Fail("SignIn: Please wait to Firebase App initiatlized.");
    }

    /// <param name="hasSubstitute">Whether the device's own account is signed in because the player's was missing before.</param>
    IEnumerator<Wait> SignInToKnownAccount(bool hasSubstitute)
    {
        var folder = Game.Current.Get<DataFolder>();
        // The folder contains the last account even if all other values were lost.
        var (saved, enteredId) = (LastLoginInfo.Saved, accountChange.Id);
        var isExpected = saved is not null && !LastLoginInfo.IsOfOtherCloud;
        foreach (var accountId in new[] { enteredId, saved?.AccountId ?? folder.Account }.Where(id => id.Length > 0))
        {
            var tokenRequest = RequestToken(accountId);
            yield return tokenRequest;
            if (!tokenRequest.Succeeded || GetToken(tokenRequest).Length > 0)
            {
                yield return Wait.For(SignInWithToken(tokenRequest));
                yield break;
            }
            // The account does not exist, or does not know this device.
            if (accountId == enteredId) accountChange.Complete();
            var isDeleted = tokenRequest.Value!.GetBool("deleted");
            isAccountMissing = isExpected && !isDeleted;
            if (isDeleted) SafeCall.Raise("A listener to deleted accounts", SocialListener.I.OnFoundDeleted, handler => handler(accountId));
        }
        if (hasSubstitute && isAccountMissing) signInScope = null;
        else yield return Wait.For(SignInAsGuest(folder.DeviceId, isSubstitute: isExpected));
    }

    /// <param name="accountId">Id of an account, or of a device, which gets an account if it has none.</param>
    IEnumerator<Wait> SignInAsGuest(string accountId, bool isSubstitute = false)
    {
        var tokenRequest = RequestToken(accountId);
        yield return tokenRequest;
        yield return Wait.For(SignInWithToken(tokenRequest, isSubstitute));
    }

    static Request<Fields> RequestToken(string accountId) => new(onAnswer =>
        Game.Current.Get<ICloud>().Functions.Call(CloudFunction.GenerateAccessToken, new() { ["uid"] = accountId }, onAnswer));

    static string GetToken(Request<Fields> tokenRequest) => tokenRequest.Value?.GetString("accessToken") ?? "";

    IEnumerator<Wait> SignInWithToken(Request<Fields> tokenRequest, bool isSubstitute = false)
    {
        if (GetToken(tokenRequest) is { Length: > 0 } token)
            yield return Wait.For(CompleteSignIn(SignInType.Guest, new(onAnswer => Accounts.SignIn(token, onAnswer)), isSubstitute));
        else Fail($"SignInWithGuest: get accesstoken failed. {tokenRequest.Error}");
    }

    IEnumerator<Wait> SignInWithProvider(SignInType type, Identity? identity, string accountId)
    {
        var isWaiting = identity is null;
        if (isWaiting) AuthToProvider(type, result => (identity, isWaiting) = (result, false));
        yield return Wait.Until(() => !isWaiting);
        if (identity is null)
        {
            Fail($"SignInWith{type} encountered an error");
            yield break;
        }
        if (accountId.Length > 0) accountChange.Begin(accountId);
        var request = new Request<CloudUser>(onAnswer =>
        {
            if (type == SignInType.Device) Accounts.SignIn(identity.Secret, onAnswer);
            else Accounts.SignIn(CreateCredential(type, identity), onAnswer);
        });
        yield return request;
        if (!request.Succeeded && request.Error != CloudClient.Unreachable) accountChange.Complete();
        yield return Wait.For(CompleteSignIn(type, request));
    }

    /// <summary>Waits for the sign-in, then loads the user's document and updates it if necessary.</summary>
    /// <param name="isSubstitute">Whether the next sign-in must try the account of the last one again.</param>
    IEnumerator<Wait> CompleteSignIn(SignInType type, Request<CloudUser> signInRequest, bool isSubstitute = false)
    {
        yield return signInRequest;
        if (!signInRequest.Succeeded)
        {
            Fail($"SignInWith{type} encountered an error: {signInRequest.Error}");
            yield break;
        }
        // Another account must not have this one's profile if its own cannot be loaded.
        if (user?.Id != signInRequest.Value!.Id || HasCloudChanged) UserManager.I.ClearCurrentUser();
        (user, cloudId) = (signInRequest.Value, FirebaseManager.CloudId);
        accountChange.Complete();
        if (!isSubstitute)
        {
            var isOtherAccount = LastLoginInfo.Saved?.AccountId != user.Id;
            LastLoginInfo.Saved = new(type, user.Id);
            if (isOtherAccount) SafeCall.Raise("A listener to accounts", SocialListener.I.OnAccountChanged, handler => handler());
        }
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
