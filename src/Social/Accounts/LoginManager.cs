using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Signs the player in: as a guest of this device at first, later also through somebody who vouches for them. One sign-in runs at a
/// time; signing out ends it.</summary>
public sealed class LoginManager
{
    static readonly TimeSpan lifeOfEmptyAccounts = TimeSpan.FromDays(30);

    CloudUser? user;
    Scope? signingIn;
    bool hasFailed;

    public static LoginManager I => Game.Current.Get(() => new LoginManager());

    /// <summary>Null while nobody is signed in.</summary>
    public static CloudUser? CurrentUser => I.user;
    public static bool IsLoggedIn => CurrentUser is not null;
    public static bool IsLoggingIn => I.signingIn is not null;

    /// <summary>The last sign-in was cut off, and whoever waits for one still does.</summary>
    public static bool HasFailed => I.hasFailed;

    /// <summary>Who can vouch for players. Ways that are not listed never succeed.</summary>
    public Dictionary<SignInType, IIdentityProvider> Providers { get; } = [];

    static IAccounts Accounts => Game.Current.Get<ICloud>().Accounts;

    /// <summary>The outcome is told to <see cref="SocialListener.OnLoggedIn"/>. While another sign-in runs, its outcome answers both.</summary>
    /// <param name="identity">Who a provider says it is; asked for when missing.</param>
    /// <param name="guestId">The account to which a guest returns; that of this device when empty.</param>
    public void SignIn(SignInType type, Identity? identity = null, string guestId = "")
    {
        if (IsLoggingIn)
        {
            Log.Warn("SignIn: Is logging in");
            return;
        }
        signingIn = new("Sign-in");
        if (!FirebaseManager.IsInitialized)
        {
            Fail("SignIn: Please wait to Firebase App initiatlized.");
            return;
        }
        signingIn.Run(type switch
        {
            SignInType.Anonymous => Enter(type, new(Accounts.SignInAnonymously)),
            SignInType.Guest => AsGuest(guestId),
            _ => ByProvider(type, identity),
        });
    }

    /// <summary>Asks a provider who the player is, and changes nothing.</summary>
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

    /// <summary>From now on this person opens the player's account, too. The outcome is told to <see cref="SocialListener.OnLinked"/>.</summary>
    public void LinkToProvider(SignInType type, Identity identity)
    {
        var former = user;
        Accounts.Link(CredentialOf(type, identity), answer =>
        {
            if (!answer.Succeeded || user?.Id != former?.Id)
            {
                Log.Warn($"CoLinkToProvider encountered an error: {answer.Error ?? "another player has signed in"}");
                Tell(false);
                return;
            }
            user = answer.Value;
            var changes = IdsOf(type, user);
            changes["ttl"] = Marker.Delete;
            UserManager.I.UpdateProfile(changes, Tell);
        });

        static void Tell(bool success) => Guard.Tell("A listener to links", SocialListener.I.OnLinked, told => told(success));
    }

    public void SignOut()
    {
        signingIn?.Cancel();
        signingIn = null;
        Accounts.SignOut();
        user = null;
        UserManager.I.Forget();
        LastLoginInfo.Kept = null;
        Guard.Tell("A listener to sign-outs", SocialListener.I.OnLoggedOut, told => told());
        Log.Info("User signed out successfully.");
    }

    /// <summary>Another device has deleted the account, or the cloud has: who hears that is nobody any more, and soon signed in anew.</summary>
    internal static void Hear(string? error)
    {
        if (error == CloudClient.Gone && IsLoggedIn) I.SignOut();
    }

    /// <summary>The account has a new name.</summary>
    internal void Renamed(CloudUser renamed)
    {
        if (user?.Id == renamed.Id) user = renamed;
    }

    IEnumerator<Wait> AsGuest(string guestId)
    {
        var uid = guestId.Length > 0 ? guestId : Game.Current.Get<DataFolder>().DeviceId;
        var access = new Reply<Fields>(answer =>
            Game.Current.Get<ICloud>().Functions.Call(CloudFunction.GenerateAccessToken, new() { ["uid"] = uid }, answer));
        yield return access;
        if (access.Value?.Text("accessToken") is { Length: > 0 } token)
        {
            yield return Wait.For(Enter(SignInType.Guest, new(answer => Accounts.SignIn(token, answer))));
            yield break;
        }
        // Refused, and not just out of reach: this device will never open that account, so the next try takes its own.
        if (guestId.Length > 0 && access.Error != CloudClient.Cut) LastLoginInfo.Kept = null;
        Fail($"SignInWithGuest: get accesstoken failed. {access.Error}");
    }

    IEnumerator<Wait> ByProvider(SignInType type, Identity? identity)
    {
        var isAsked = identity is null;
        if (isAsked) AuthToProvider(type, given => (identity, isAsked) = (given, false));
        yield return Wait.Until(() => !isAsked);
        if (identity is null) Fail($"SignInWith{type} encountered an error");
        else if (type == SignInType.Device) yield return Wait.For(Enter(type, new(answer => Accounts.SignIn(identity.Proof, answer))));
        else yield return Wait.For(Enter(type, new(answer => Accounts.SignIn(CredentialOf(type, identity), answer))));
    }

    /// <summary>Waits until the cloud knows the player, reads their document and adds what it lacks.</summary>
    IEnumerator<Wait> Enter(SignInType type, Reply<CloudUser> signedIn)
    {
        yield return signedIn;
        if (!signedIn.Succeeded)
        {
            Fail($"SignInWith{type} encountered an error: {signedIn.Error}");
            yield break;
        }
        user = signedIn.Value!;
        LastLoginInfo.Kept = new(type, user.Id);
        var account = UserManager.I;
        var loaded = new Reply<Document>(account.LoadUser);
        yield return loaded;
        if (!loaded.Succeeded)
        {
            Fail("OnSignedIn LoadUser failed.");
            yield break;
        }
        Log.Info($"User signed in successfully: {user.Id}. HasUser: {loaded.Value!.Exists}");
        var changes = IdsOf(type, user);
        changes["firebaseUserId"] = user.Id;
        var isEmpty = account.IsEmptyAccount && !SignInConst.SignInProviderKeys.ContainsKey(type);
        if (isEmpty && !account.HasTtl) changes["ttl"] = Stamp.Of(FirebaseManager.Now + lifeOfEmptyAccounts);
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
        End(true);
    }

    void Fail(string reason)
    {
        Log.Warn(reason);
        End(false);
    }

    void End(bool success)
    {
        (signingIn, hasFailed) = (null, !success);
        Guard.Tell("A listener to sign-ins", SocialListener.I.OnLoggedIn, told => told(success));
    }

    static Credential CredentialOf(SignInType type, Identity identity) => new(SignInConst.SignInProviderKeys[type], identity.Proof);

    /// <summary>By what this way of signing in knows the player.</summary>
    static Fields IdsOf(SignInType type, CloudUser user)
    {
        var id = SignInConst.SignInProviderKeys.TryGetValue(type, out var provider)
            ? user.Providers.LastOrDefault(entry => entry.ProviderId == provider)?.UserId
            : user.Id;
        return id is null ? [] : new() { [SignInConst.SignInUserKeys[type]] = id };
    }
}
