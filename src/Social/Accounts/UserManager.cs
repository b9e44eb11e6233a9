using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Reads and changes the signed-in player's document in the cloud, with their name, country, team and saved progress.</summary>
public sealed class UserManager
{
    public static UserManager I => Game.Current.Get(() => new UserManager());

    /// <summary>The fields of the player's document, as last read or changed on this device. They stay if reading them again fails. Null before the
    /// document was read, and if there is none yet.</summary>
    public Fields? CurrentUser { get; private set; }

    /// <summary>Whether the document has to be read again, because the last attempt has failed or there was none.</summary>
    public bool NeedsLoading { get; private set; } = true;

    /// <summary>Version of the player's document when it was last read. Increases with each change; lower if the server runs with an older
    /// backup.</summary>
    public long CurrentVersion { get; private set; }

    public bool HaveAnyProviders => SignInConst.SignInProviderKeys.Keys.Any(type => CurrentUser?.Find(SignInConst.SignInUserKeys[type]) is not null);
    public bool HaveGuild => CurrentUser?.GetString("guild") is { Length: > 0 };

    /// <summary>Whether the account has no name, no team and no identity provider.</summary>
    public bool IsEmptyAccount => !HaveAnyProviders && !HaveGuild && CurrentUser?.ContainsKey("displayName") != true;

    /// <summary>Whether the account has a date on which the cloud deletes it if it is still unused.</summary>
    public bool HasTtl => CurrentUser?.Find("ttl") is not null;

    /// <summary>Raised when the document names another team than when it was last read. The player may have changed it on another device.</summary>
    public event Action? TeamChanged;

    /// <summary>Reads the player's document from the cloud into <see cref="CurrentUser"/>. Succeeds even if a new player has no document
    /// yet.</summary>
    public void LoadUser(Action<Answer<Document>>? callback = null)
    {
        if (LoginManager.CurrentUser?.Id is not { } id)
        {
            callback?.Invoke(Answer<Document>.Failed(ErrorMessage.UserNotFound));
            return;
        }
        FirestoreManager.I.GetData(Collection.User, id, answer =>
        {
            if (IsCurrentUser(id))
            {
                NeedsLoading = !answer.Succeeded;
                if (answer.Succeeded) SetCurrentUser(answer.Value);
            }
            callback?.Invoke(answer);
        });
    }

    void SetCurrentUser(Document user)
    {
        var previousTeam = CurrentUser?.GetString("guild") ?? "";
        (CurrentUser, CurrentVersion) = user.Exists ? (user.Fields.Copy(), user.Version) : (null, 0);
        if (user.Fields.GetString("guild") == previousTeam) return;
        // The cached team can be older than the membership.
        GuildManager.I.Caching.Clear();
        SafeCall.Raise("A listener to the player's team", TeamChanged, handler => handler());
    }

    /// <summary>Changes fields of the player's document. Without a callback, raises <see cref="SocialListener.OnUpdatedProfile"/> at the
    /// end.</summary>
    public void UpdateProfile(Fields changes, Action<bool>? callback = null)
    {
        if (LoginManager.CurrentUser?.Id is not { } id)
        {
            Complete(false);
            return;
        }
        changes = changes.Copy();
        Log.Info($"UserManager UpdateProfile {id}");
        FirestoreManager.I.UpdateData(Collection.User, id, changes, answer =>
        {
            Log.Info($"UserManager UpdateProfile success: {answer.Succeeded}");
            if (!answer.Succeeded || !IsCurrentUser(id))
            {
                Complete(answer.Succeeded);
                return;
            }
            UpdateCurrentUser(changes);
            if (CurrentUser is null) LoadUser(_ => Complete(true));
            else Complete(true);
        });

        void Complete(bool success)
        {
            if (callback is not null) callback(success);
            else SafeCall.Raise("A listener to the profile", SocialListener.I.OnUpdatedProfile, handler => handler(success));
        }
    }

    /// <summary>Changes fields in <see cref="CurrentUser"/>, but not in the cloud. Does nothing while the other fields are unknown: the player would
    /// seem to have no team.</summary>
    public void UpdateCurrentUser(Fields changes)
    {
        if (CurrentUser is null && NeedsLoading) return;
        CurrentUser ??= [];
        foreach (var (name, value) in changes)
        {
            if (value is Marker.Delete) CurrentUser.Remove(name);
            else CurrentUser[name] = value is Marker.Now ? Timestamp.From(FirebaseManager.Now) : value;
        }
    }

    /// <summary>Finds the player who has this id at an identity provider. The answer contains null if there is none.</summary>
    public void GetUserInfo(SignInType type, string providerUserId, Action<Answer<Document?>> callback)
    {
        var query = new Query(Collection.User).Where(SignInConst.SignInUserKeys[type], Comparison.Equal, providerUserId) with { Limit = 1 };
        FirestoreManager.I.QueryData(query, answer => callback(answer.Convert(found => found.FirstOrDefault())));
    }

    /// <summary>Checks whether an identity already has an account. If so, the player may read that account's progress for some minutes.</summary>
    public void CheckUserProvider(SignInType type, Identity identity, Action<Answer<bool>> callback)
    {
        if (!SignInConst.SignInProviderKeys.TryGetValue(type, out var providerId))
        {
            Log.Warn("CheckUserProvider: SignInConst.SignInProviderKeys type not found");
            callback(Answer<bool>.Failed(ErrorMessage.InvalidRequest));
            return;
        }
        var request = Game.Current.Get<ICloud>().Accounts.CreateProof(new(providerId, identity.Secret));
        (request["providerId"], request["providerUid"]) = (providerId, identity.Subject);
        CloudFunctionManager.I.Call(CloudFunction.CheckUserProvider, request, answer => callback(answer.Convert(fields => fields.GetBool("exist"))));
    }

    /// <summary>Deletes the account permanently, and signs out.</summary>
    public void DeleteAccount()
    {
        if (!LoginManager.IsLoggedIn) Notify(false);
        else CloudFunctionManager.I.Call(CloudFunction.DeleteAccount, [], answer =>
        {
            // The account may already be deleted, because the answer to an earlier request was lost. Another cloud never knew it.
            var isDeleted = answer.Succeeded || (answer.Error == CloudClient.AccountGone && !LoginManager.HasCloudChanged);
            if (isDeleted) LoginManager.I.SignOut();
            Notify(isDeleted);
        });

        static void Notify(bool success) =>
            SafeCall.Raise("A listener to deleted accounts", SocialListener.I.OnDeletedAccount, handler => handler(success));
    }

    /// <summary>Forgets the document. Call this when the player signs out, or signs in to another account.</summary>
    internal void ClearCurrentUser() => (CurrentUser, CurrentVersion, NeedsLoading) = (null, 0, true);

    /// <summary>Whether this user is still signed in. Another one may have signed in before an answer arrives.</summary>
    static bool IsCurrentUser(string id) => LoginManager.CurrentUser?.Id == id;
}
