using System.Security.Cryptography;
using System.Text;

namespace Trillium.Cloud;

/// <summary>Who may be whom. Ids of accounts are seen by everybody, so an id alone opens nothing: the device's key has to be known to the
/// account.</summary>
static class Accounts
{
    /// <summary>The provider whose people have accounts named after them. Only who proves to be that person opens one.</summary>
    const string Given = "openpass";

    /// <summary>Devices that were let in long before so many others have to be let in again.</summary>
    const int MostDevices = 50;
    const int MostProviders = 10;

    static readonly TimeSpan tokenLife = TimeSpan.FromMinutes(1), idTokenLife = TimeSpan.FromHours(1);

    /// <summary>Accounts that have told nothing of their player by then go away.</summary>
    static readonly TimeSpan trial = TimeSpan.FromDays(1);

    /// <summary>A token that opens, once, the account of this id, or the account of this device when the text is the device's own name.
    /// Nothing for an account that is gone or belongs to other devices.</summary>
    public static Fields GenerateAccessToken(Caller caller, Fields arguments)
    {
        var name = arguments.Text("uid");
        if (name.Length is 0 or > 200) throw new Refusal("Nobody has this id");
        var account = Ids.IsId(name) ? caller.Store.Read(PathOf(name)) : null;
        var id = name;
        if (account is { Exists: true } ? !Knows(caller, account) : IsOwnId(name)) return [];
        if (account is not { Exists: true })
        {
            // The name of a device is known to others on it: only together with the key it makes an account.
            id = "g" + DeviceKey.NameOf(name + caller.DeviceKey);
            if (!caller.Store.Read(PathOf(id)).Exists) Open(caller, id);
        }
        return new() { ["accessToken"] = NewToken(caller, id, tokenLife) };
    }

    public static object? Enter(Caller caller, Fields request)
    {
        var token = request.Text("token");
        if (Opens(caller, token) is not { } account) throw new Refusal("This token opens nothing");
        caller.Store.Delete(TokenPath(token));
        return SignIn(caller, account);
    }

    public static object? EnterAnonymously(Caller caller, Fields request)
    {
        var id = "a" + DeviceKey.NameOf(caller.DeviceKey);
        if (!caller.Store.Read(PathOf(id)).Exists) Open(caller, id);
        return SignIn(caller, id);
    }

    public static object? EnterByProvider(Caller caller, Fields request)
    {
        var person = PersonOf(caller, request);
        var path = ProviderPath(person);
        if (caller.Store.Read(path).Fields.Text("account") is { Length: > 0 } known) return SignIn(caller, known);
        // The same person has the same id wherever they sign in.
        var id = person.ProviderId == Given ? Given + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(person.UserId)))
            : "p" + DeviceKey.NameOf($"{path} {caller.Store.NextStamp}");
        Open(caller, id);
        Link(caller, id, person);
        return SignIn(caller, id);
    }

    public static object? Link(Caller caller, Fields request)
    {
        Link(caller, caller.Id, PersonOf(caller, request));
        return Wire.Write(UserOf(caller, caller.Id));
    }

    public static object? Rename(Caller caller, Fields request)
    {
        var name = Plain.Line(request.Text("name"), caller.Settings.LongestName);
        caller.Store.Merge(PathOf(caller.Id), new() { ["displayName"] = name });
        return Wire.Write(UserOf(caller, caller.Id));
    }

    public static object? IdToken(Caller caller, Fields request) => NewToken(caller, caller.Id, idTokenLife, opens: false);

    public static Fields CheckProvider(Caller caller, Fields arguments)
    {
        var person = new LinkedProvider(arguments.Text("providerId"), arguments.Text("providerUid"), "", "");
        var owner = caller.Store.Read(ProviderPath(person));
        if (owner.Exists) caller.OpenGardenOf(owner.Fields.Text("account"));
        return new() { ["success"] = true, ["exist"] = owner.Exists };
    }

    /// <summary>Whether this device has signed in there before: then its key is enough. An account that was deleted may come back under its id, and
    /// knows nobody who was let in before.</summary>
    public static bool MayReturn(Store store, string id, string deviceKey) =>
        Ids.IsId(id) && store.Read(PathOf(id)).Fields.List("keys").Contains(deviceKey);

    public static Fields Delete(Caller caller, Fields arguments)
    {
        Guilds.Leave(caller, []);
        Remove(caller.Store, caller.Id);
        return [];
    }

    /// <summary>Takes along all that somebody in no team has left anywhere.</summary>
    public static void Remove(Store store, string id)
    {
        foreach (var person in UserOf(store, id).Providers) store.Delete(ProviderPath(person));
        Ranks.Forget(store, id);
        foreach (var mail in store.Find(new Query(Collections.Mail).Where("uid", id))) store.Delete(mail.Path);
        foreach (var token in store.Find(new Query(Collections.Token).Where("account", id))) store.Delete(token.Path);
        Farewells.Begin(store, "sender", id);
        Requests.Forget(store, "uid", id);
        store.Delete(new(Collections.User, id));
        store.Delete(new(Collections.Journey, id));
        store.Delete(new(Collections.Memory, id));
        Gardens.Delete(store, id);
        store.Delete(PathOf(id));
    }

    /// <summary>Whether an id is one that accounts get here; no device is named so.</summary>
    static bool IsOwnId(string name) => name.Length == DeviceKey.NameOf("").Length + 1 && name[0] is 'a' or 'g' or 'p';

    public static DocumentPath PathOf(string id) => new(Collections.Account, id);

    static bool Knows(Caller caller, Document account) => account.Fields.List("keys").Contains(caller.DeviceKey);

    static void Open(Caller caller, string id)
    {
        Newcomers.Count(caller);
        caller.Store.Write(PathOf(id), new()
        {
            ["keys"] = new List<object?> { caller.DeviceKey },
            ["createdAt"] = Marker.Now,
            ["ttl"] = Stamp.Of(caller.Store.Date + trial),
        });
    }

    /// <summary>From now on this device finds back by its key alone.</summary>
    static Fields SignIn(Caller caller, string id)
    {
        var account = caller.Store.Read(PathOf(id));
        if (!account.Exists) throw new Refusal(CloudClient.Gone);
        if (!Knows(caller, account))
            caller.Store.Merge(account.Path, new()
            {
                ["keys"] = new List<object?>([.. account.Fields.List("keys").TakeLast(MostDevices - 1), caller.DeviceKey]),
            });
        return Wire.Write(UserOf(caller, id));
    }

    static CloudUser UserOf(Caller caller, string id) => UserOf(caller.Store, id);

    static CloudUser UserOf(Store store, string id)
    {
        var account = store.Read(PathOf(id)).Fields.Copy();
        account["id"] = id;
        return Wire.ReadUser(account);
    }

    static void Link(Caller caller, string id, LinkedProvider person)
    {
        var path = ProviderPath(person);
        if (caller.Store.Read(path).Exists) throw new Refusal("This person has an account already");
        var providers = caller.Store.Read(PathOf(id)).Fields.List("providers");
        if (providers.OfType<Fields>().Any(provider => provider.Text("providerId") == person.ProviderId))
            throw new Refusal("This account has a person there already");
        if (providers.Count >= MostProviders) throw new Refusal("This account belongs to too many people");
        caller.Store.Write(path, new() { ["account"] = id });
        caller.Store.Merge(PathOf(id), new() { ["providers"] = new List<object?>([.. providers, Wire.Write(person)]) });
    }

    /// <summary>A person at a provider has a key, too, which signed the same question as the device's.</summary>
    static LinkedProvider PersonOf(Caller caller, Fields request)
    {
        var provider = request.Text("provider");
        var key = request.Text("key");
        if (provider.Length is 0 or > 50 || !DeviceKey.IsSigned(key, caller.Challenge, request.Text("signature")))
            throw new Refusal("The provider does not know this person");
        return new(provider, DeviceKey.NameOf(key), "", "");
    }

    static string NewToken(Caller caller, string id, TimeSpan life, bool opens = true)
    {
        var token = RandomNumberGenerator.GetHexString(32, lowercase: true);
        Keep(caller, token, id, life, opens);
        return token;
    }

    /// <summary>From now on whoever knows the token can enter the account, once.</summary>
    public static void Keep(Caller caller, string token, string id, TimeSpan life, bool opens = true) =>
        caller.Store.Write(TokenPath(token), new() { ["account"] = id, ["opens"] = opens, ["ttl"] = Stamp.Of(caller.Store.Date + life) });

    /// <summary>The account that a token still opens.</summary>
    public static string? Opens(Caller caller, string token) =>
        caller.Store.Read(TokenPath(token)).Fields is var kept && kept.Flag("opens") && kept.Stamp("ttl") is { } end && end.Date >= caller.Store.Date
            ? kept.Text("account") : null;

    /// <summary>The store knows only what a token comes out as.</summary>
    static DocumentPath TokenPath(string token) => new(Collections.Token, DeviceKey.NameOf(token));

    static DocumentPath ProviderPath(LinkedProvider person) => new(Collections.Provider, DeviceKey.NameOf($"{person.ProviderId} {person.UserId}"));
}
