using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>The player's own document in the cloud: name, country, team, saved progress.</summary>
public sealed class UserManager
{
    public static UserManager I => Game.Current.Get(() => new UserManager());

    /// <summary>The document as it was last read or changed from here; null while none is known.</summary>
    public Fields? CurrentUser { get; private set; }

    public bool HaveAnyProviders => SignInConst.SignInProviderKeys.Keys.Any(type => CurrentUser?.Find(SignInConst.SignInUserKeys[type]) is not null);
    public bool HaveGuild => CurrentUser?.Text("guild") is { Length: > 0 };

    /// <summary>Nobody would miss it: no name, no team, no other way into it.</summary>
    public bool IsEmptyAccount => !HaveAnyProviders && !HaveGuild && CurrentUser?.ContainsKey("displayName") != true;

    /// <summary>The cloud deletes it one day if nobody comes back.</summary>
    public bool HasTtl => CurrentUser?.Find("ttl") is not null;

    /// <summary>Reads it anew. A player may have none yet: then the answer's document does not exist.</summary>
    public void LoadUser(Action<Answer<Document>>? callback = null)
    {
        if (LoginManager.CurrentUser?.Id is not { } id)
        {
            callback?.Invoke(Answer<Document>.Failed(ErrorMessage.UserNotFound));
            return;
        }
        FirestoreManager.I.GetData(Collection.User, id, answer =>
        {
            if (IsStill(id)) CurrentUser = answer is { Succeeded: true, Value.Exists: true } ? answer.Value.Fields.Copy() : null;
            callback?.Invoke(answer);
        });
    }

    /// <summary>Changes these fields in the cloud, and here when that went well. Without a callback all who listen are told.</summary>
    public void UpdateProfile(Fields changes, Action<bool>? callback = null)
    {
        if (LoginManager.CurrentUser?.Id is not { } id)
        {
            Answer(false);
            return;
        }
        changes = changes.Copy();
        Log.Info($"UserManager UpdateProfile {id}");
        FirestoreManager.I.UpdateData(Collection.User, id, changes, answer =>
        {
            Log.Info($"UserManager UpdateProfile success: ${answer.Succeeded}");
            if (!answer.Succeeded || !IsStill(id))
            {
                Answer(answer.Succeeded);
                return;
            }
            UpdateCurrentUser(changes);
            if (changes.TryGetValue("displayName", out var name)) FirebaseManager.I.ChangeDisplayName(name as string ?? "", Answer);
            else Answer(true);
        });

        void Answer(bool success)
        {
            if (callback is not null) callback(success);
            else Guard.Tell("A listener to the profile", SocialListener.I.OnUpdatedProfile, told => told(success));
        }
    }

    /// <summary>Changes the fields here alone.</summary>
    public void UpdateCurrentUser(Fields changes)
    {
        CurrentUser ??= [];
        foreach (var (name, value) in changes)
        {
            if (value is Marker.Delete) CurrentUser.Remove(name);
            else CurrentUser[name] = value is Marker.Now ? Stamp.Of(FirebaseManager.Now) : value;
        }
    }

    /// <summary>Finds the player whom a provider knows by this id; null when there is none.</summary>
    public void GetUserInfo(SignInType type, string providerUserId, Action<Answer<Document?>> callback)
    {
        var query = new Query(Collection.User).Where(SignInConst.SignInUserKeys[type], Comparison.Equal, providerUserId) with { Limit = 1 };
        FirestoreManager.I.QueryData(query, answer => callback(answer.As(found => found.FirstOrDefault())));
    }

    /// <summary>Asks whether an account belongs already to whom a provider knows by this id.</summary>
    public void CheckUserProvider(SignInType type, string providerUserId, Action<Answer<bool>> callback)
    {
        if (!SignInConst.SignInProviderKeys.TryGetValue(type, out var provider))
        {
            Log.Warn("CheckUserProvider: SignInConst.SignInProviderKeys type not found");
            callback(Answer<bool>.Failed(ErrorMessage.FunctionError));
            return;
        }
        Fields request = new() { ["providerId"] = provider, ["providerUid"] = providerUserId };
        CloudFunctionManager.I.Call(CloudFunction.CheckUserProvider, request, answer => callback(answer.As(found => found.Flag("exist"))));
    }

    /// <summary>Deletes the account for good, and signs out.</summary>
    public void DeleteAccount()
    {
        if (CurrentUser?.Text("firebaseUserId") is not { Length: > 0 }) Tell(false);
        else CloudFunctionManager.I.Call(CloudFunction.DeleteAccount, [], answer =>
        {
            if (answer.Succeeded) LoginManager.I.SignOut();
            Tell(answer.Succeeded);
        });

        static void Tell(bool success) => Guard.Tell("A listener to deleted accounts", SocialListener.I.OnDeletedAccount, told => told(success));
    }

    internal void Forget() => CurrentUser = null;

    /// <summary>Answers may come after another player has signed in.</summary>
    static bool IsStill(string id) => LoginManager.CurrentUser?.Id == id;
}
