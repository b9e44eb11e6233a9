using System.Security.Cryptography;
using System.Text;

namespace Trillium.Cloud;

/// <summary>Creates accounts and signs users in. Account ids are public: only a device whose key is stored in the account has access.</summary>
static class Accounts
{
    /// <summary>Id of a sign-in provider.</summary>
    const string OpenPass = "openpass";

    const string UnknownProviderUserError = "The provider does not know this person";

    /// <summary>Maximum number of devices that an account knows. A further one replaces the earliest.</summary>
    public const int MaxDevices = 50;
    const int MaxProviders = 10;

    /// <summary>Maximum number of recent deletions after which a device gets an account with a new id.</summary>
    const int MaxNewIds = 10;

    static readonly TimeSpan accessTokenLifetime = TimeSpan.FromMinutes(1), idTokenLifetime = TimeSpan.FromHours(1);

    /// <summary>An account without a user document is deleted after this time.</summary>
    static readonly TimeSpan unusedAccountLifetime = TimeSpan.FromDays(1);

    /// <summary>How long the player's other devices can learn that the account was deleted, and is not just missing in an older backup.</summary>
    static readonly TimeSpan deletionRecordLifetime = TimeSpan.FromDays(90);

    /// <summary>Returns a token for one sign-in. If the device has no access to the account, returns only whether the account was deleted. "uid" is
    /// the id of an account, or of a device, which gets an account if it has none.</summary>
    public static Fields GenerateAccessToken(Caller caller, Fields arguments)
    {
        var uid = arguments.GetString("uid");
        if (uid.Length is 0 or > 200) throw new RequestRejectedException("Nobody has this id");
        var account = Ids.IsValid(uid) ? caller.Store.Read(GetPath(uid)) : null;
        var accountId = uid;
        if (account is { Exists: true } ? !IsKnownDevice(caller, account) : IsGeneratedId(uid))
            return account is { Exists: false } && caller.Store.Read(GetDeletionRecordPath(uid)).Exists ? new() { ["deleted"] = true } : [];
        if (account is not { Exists: true })
        {
            accountId = FindOwnId(caller, 'g', uid);
            if (!caller.Store.Read(GetPath(accountId)).Exists) Create(caller, accountId);
        }
        return new() { ["accessToken"] = CreateToken(caller, accountId, accessTokenLifetime) };
    }

    public static object? SignInWithToken(Caller caller, Fields request)
    {
        var token = request.GetString("token");
        if (FindAccountIdByToken(caller, token) is not { } accountId) throw new RequestRejectedException("This token opens nothing");
        caller.Store.Delete(GetTokenPath(token));
        return SignIn(caller, accountId);
    }

    public static object? SignInAnonymously(Caller caller, Fields request)
    {
        var id = FindOwnId(caller, 'a', "");
        if (!caller.Store.Read(GetPath(id)).Exists) Create(caller, id);
        return SignIn(caller, id);
    }

    public static object? SignInWithProvider(Caller caller, Fields request)
    {
        var providerUser = VerifyProviderUser(caller, request);
        var path = GetProviderUserPath(providerUser);
        if (caller.Store.Read(path).Fields.GetString("account") is { Length: > 0 } accountId) return SignIn(caller, accountId);
        // Accounts created for OpenPass users get the same id on every cloud.
        var id = providerUser.ProviderId == OpenPass
            ? OpenPass + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(providerUser.UserId)))
            : "p" + DeviceKey.Hash($"{path} {caller.Store.NextTimestamp}");
        Create(caller, id);
        Link(caller, id, providerUser);
        return SignIn(caller, id);
    }

    public static object? Link(Caller caller, Fields request)
    {
        Link(caller, caller.Id, VerifyProviderUser(caller, request));
        return WireFormat.Write(GetUser(caller, caller.Id));
    }

    /// <summary>Changes nothing. Earlier versions of the game call this after a change of the name in the profile, and expect the user.</summary>
    public static object? Rename(Caller caller, Fields request) => WireFormat.Write(GetUser(caller, caller.Id));

    public static object? CreateIdToken(Caller caller, Fields request) => CreateToken(caller, caller.Id, idTokenLifetime, allowsSignIn: false);

    /// <summary>Returns whether the caller's identity at a sign-in provider has an account. The caller may then read that account's garden for some
    /// minutes.</summary>
    public static Fields CheckProviderUser(Caller caller, Fields arguments)
    {
        var path = GetProviderUserPath(new(arguments.GetString("providerId"), arguments.GetString("providerUid"), "", ""));
        var accountId = caller.Store.Read(path).Fields.GetString("account");
        // Verify only identities that belong to another account: earlier versions of the game send no signature when they link a new one.
        if (accountId.Length > 0 && accountId != caller.Id)
        {
            if (GetProviderUserPath(VerifyProviderUser(caller, arguments)) != path) throw new RequestRejectedException(UnknownProviderUserError);
            caller.GrantGardenAccess(accountId);
        }
        return new() { ["success"] = true, ["exist"] = accountId.Length > 0 };
    }

    /// <summary>Whether the account knows the device's key, which then gives access.</summary>
    public static bool IsKnownDevice(Store store, string id, string deviceKey) =>
        Ids.IsValid(id) && store.Read(GetPath(id)).Fields.GetList("keys").Contains(deviceKey);

    public static Fields Delete(Caller caller, Fields arguments)
    {
        var isOnOtherDevices = caller.Store.Read(GetPath(caller.Id)).Fields.GetList("keys").Count > 1;
        Guilds.Leave(caller, []);
        DeleteWithData(caller.Store, caller.Id);
        if (isOnOtherDevices)
            caller.Store.Write(GetDeletionRecordPath(caller.Id), new() { ["ttl"] = caller.Store.GetExpiry(deletionRecordLifetime) });
        return [];
    }

    /// <summary>Deletes an account and its user's data. The user must not be in a team.</summary>
    public static void DeleteWithData(Store store, string id)
    {
        foreach (var providerUser in GetUser(store, id).Providers) store.Delete(GetProviderUserPath(providerUser));
        Ranks.DeleteAll(store, id);
        foreach (var collection in new[] { Collections.Token, Collections.SavedAnswer }) store.DeleteAll(new Query(collection).Where("account", id));
        MessageCleanup.Start(store, Collections.Mail, "uid", id);
        MessageCleanup.Start(store, Collections.Mail, "sender", id);
        MessageCleanup.Start(store, Collections.Chat, "sender", id);
        MessageCleanup.Start(store, Collections.Chat, ChatRule.AddresseeField, id);
        JoinRequests.DeleteAll(store, "uid", id);
        store.Delete(new(Collections.User, id));
        store.Delete(new(Collections.Journey, id));
        store.Delete(new(Collections.RecentActions, id));
        Gardens.Delete(store, id);
        store.Delete(GetPath(id));
    }

    /// <summary>Returns the id of the device's own account.</summary>
    /// <param name="deviceId">Not enough to identify the device, because other users of the machine may know it.</param>
    static string FindOwnId(Caller caller, char prefix, string deviceId)
    {
        var ids = new string[MaxNewIds + 1];
        for (var i = 0; i < ids.Length; i++) ids[i] = prefix + DeviceKey.Hash((i == 0 ? deviceId : ids[i - 1]) + caller.DeviceKey);
        // As long as other devices can learn that an account was deleted, a new one needs another id. It keeps that id afterwards.
        return Array.Find(ids, id => caller.Store.Read(GetPath(id)).Exists)
            ?? Array.Find(ids, id => !caller.Store.Read(GetDeletionRecordPath(id)).Exists) ?? ids[^1];
    }

    /// <summary>Whether the id has a format of account ids, which device ids never have.</summary>
    static bool IsGeneratedId(string id) =>
        (id.Length == DeviceKey.Hash("").Length + 1 && id[0] is 'a' or 'g' or 'p') || id.StartsWith(OpenPass, StringComparison.Ordinal);

    public static DocumentPath GetPath(string id) => new(Collections.Account, id);

    static DocumentPath GetDeletionRecordPath(string id) => new(Collections.DeletedAccount, id);

    static bool IsKnownDevice(Caller caller, Document account) => account.Fields.GetList("keys").Contains(caller.DeviceKey);

    static List<object?> AddKey(IReadOnlyList<object?> keys, string deviceKey) =>
        [.. keys.Where(key => key as string != deviceKey).TakeLast(MaxDevices - 1), deviceKey];

    /// <summary>Call this when the device enters another account. It keeps access to the caller's account as long as that is used elsewhere. An account
    /// that nobody uses any more is deleted: its name and garden would return if the player deleted the new one. Bans, gifts in its mail
    /// and won stars move to the new one, and so does its profile if the new one has no name.</summary>
    static void Abandon(Caller caller, string newId)
    {
        var account = caller.Store.Read(GetPath(caller.Id));
        if (!account.Exists) return;
        Ranks.CopyReportIds(caller, newId);
        var isUsed = account.Fields.GetList("providers").Count > 0
            || AccountDevices.GetActiveKeys(account.Fields).Exists(key => key as string != caller.DeviceKey);
        if (isUsed)
        {
            var formerKeys = account.Fields.GetList(AccountDevices.FormerKeysField);
            caller.Store.Merge(account.Path, new() { [AccountDevices.FormerKeysField] = AddKey(formerKeys, caller.DeviceKey) });
            return;
        }
        foreach (var bans in new[] { BanList.Leaderboards, BanList.Messages }) bans.Move(caller.Store, caller.Id, newId);
        MailRule.MoveGifts(caller.Store, caller.Id, newId);
        MoveProfile(caller, newId);
        Ranks.MoveSeasonEntries(caller, newId);
        Delete(caller, []);
    }

    static void MoveProfile(Caller caller, string newId)
    {
        var newUser = caller.Store.Read(new(Collections.User, newId));
        if (!newUser.Exists || newUser.Fields.GetString("displayName").Length > 0) return;
        var profile = new Fields();
        foreach (var fieldName in new[] { "displayName", "country", "portrait" })
            if (caller.User.TryGetValue(fieldName, out var value)) profile[fieldName] = value;
        caller.Store.Merge(newUser.Path, profile);
    }

    static void Create(Caller caller, string id)
    {
        SignUpLimit.Enforce(caller);
        caller.Store.Write(GetPath(id), new()
        {
            ["keys"] = new List<object?> { caller.DeviceKey },
            ["createdAt"] = caller.Store.Now,
            ["seenAt"] = caller.Store.Now,
            ["ttl"] = caller.Store.GetExpiry(unusedAccountLifetime),
        });
    }

    /// <summary>Stores the device's key in the account, so that the device has access from now on. Returns the user.</summary>
    static Fields SignIn(Caller caller, string id)
    {
        var account = caller.Store.Read(GetPath(id));
        if (!account.Exists) throw new RequestRejectedException(CloudClient.AccountGone);
        if (!AccountDevices.GetActiveKeys(account.Fields).Contains(caller.DeviceKey))
        {
            if (caller.Id.Length > 0 && caller.Id != id) Abandon(caller, newId: id);
            var formerKeys = account.Fields.GetList(AccountDevices.FormerKeysField);
            caller.Store.Merge(account.Path, new()
            {
                ["keys"] = AddKey(account.Fields.GetList("keys"), caller.DeviceKey),
                [AccountDevices.FormerKeysField] = formerKeys.Where(key => key as string != caller.DeviceKey).ToList(),
            });
        }
        PlayerActivity.Record(new(caller.Store, caller.Settings, id));
        return WireFormat.Write(GetUser(caller, id));
    }

    static CloudUser GetUser(Caller caller, string id) => GetUser(caller.Store, id);

    static CloudUser GetUser(Store store, string id)
    {
        var account = store.Read(GetPath(id)).Fields.Copy();
        account["id"] = id;
        account["displayName"] = store.Read(new(Collections.User, id)).Fields.GetString("displayName");
        return WireFormat.ReadUser(account);
    }

    static void Link(Caller caller, string id, LinkedProvider providerUser)
    {
        var path = GetProviderUserPath(providerUser);
        if (caller.Store.Read(path).Exists) throw new RequestRejectedException("This person has an account already");
        var providers = caller.Store.Read(GetPath(id)).Fields.GetList("providers");
        if (providers.OfType<Fields>().Any(provider => provider.GetString("providerId") == providerUser.ProviderId))
            throw new RequestRejectedException("This account has a person there already");
        if (providers.Count >= MaxProviders) throw new RequestRejectedException("This account belongs to too many people");
        caller.Store.Write(path, new() { ["account"] = id });
        caller.Store.Merge(GetPath(id), new() { ["providers"] = new List<object?>([.. providers, WireFormat.Write(providerUser)]) });
    }

    /// <summary>Returns the user of a sign-in provider who sends this request. Throws if the signature is invalid.</summary>
    static LinkedProvider VerifyProviderUser(Caller caller, Fields request)
    {
        var provider = request.GetString("provider");
        var key = request.GetString("key");
        if (provider.Length is 0 or > 50 || !DeviceKey.Verify(key, caller.Challenge, request.GetString("signature")))
            throw new RequestRejectedException(UnknownProviderUserError);
        return new(provider, DeviceKey.Hash(key), "", "");
    }

    static string CreateToken(Caller caller, string id, TimeSpan lifetime, bool allowsSignIn = true)
    {
        var token = RandomNumberGenerator.GetHexString(32, lowercase: true);
        SaveToken(caller, token, id, lifetime, allowsSignIn);
        return token;
    }

    /// <summary>Stores a token. Whoever knows it can sign in to the account once, unless <paramref name="allowsSignIn"/> is false.</summary>
    public static void SaveToken(Caller caller, string token, string id, TimeSpan lifetime, bool allowsSignIn = true) =>
        caller.Store.Write(GetTokenPath(token),
            new() { ["account"] = id, ["opens"] = allowsSignIn, ["ttl"] = Timestamp.From(caller.Store.UtcNow + lifetime) });

    /// <summary>Null if the token is unknown, has expired or does not allow signing in.</summary>
    public static string? FindAccountIdByToken(Caller caller, string token) =>
        caller.Store.Read(GetTokenPath(token)).Fields is var saved && saved.GetBool("opens") && saved.GetTimestamp("ttl") is { } expiry
            && expiry.Time >= caller.Store.UtcNow
            ? saved.GetString("account") : null;

    /// <summary>The database contains only a hash of the token. Nobody can sign in with the hash.</summary>
    static DocumentPath GetTokenPath(string token) => new(Collections.Token, DeviceKey.Hash(token));

    static DocumentPath GetProviderUserPath(LinkedProvider providerUser) =>
        new(Collections.ProviderUser, DeviceKey.Hash($"{providerUser.ProviderId} {providerUser.UserId}"));
}
