using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

public class AccessRuleTests : CloudTest
{
    readonly ManualClock clock = new();

    protected override TimeProvider Time => clock;

    [Fact]
    public void Account_id_opens_the_account_only_on_its_own_devices()
    {
        var anna = Open();
        anna.SignIn("device-of-anna");
        var accountId = anna.Id;
        Assert.DoesNotContain("anna", accountId, StringComparison.Ordinal);
        anna.SignInAs("Anna");
        var stranger = Open();
        Assert.Throws<RequestRejectedException>(() => stranger.SignIn(accountId));
        Assert.Empty(stranger.Call("generateAccessToken", new() { ["uid"] = accountId }));
        Assert.NotEqual(accountId, stranger.SignIn("device-of-anna").Id);

        // After a restart, the device can sign in with its device id or with the stored account id.
        var restarted = Open(anna.Key);
        Assert.Equal(accountId, restarted.SignIn("device-of-anna").Id);
        Assert.Equal(accountId, restarted.SignIn(accountId).Id);
        var token = restarted.Call("generateAccessToken", new() { ["uid"] = accountId }).GetString("accessToken");
        Assert.Equal(accountId, restarted.Await<CloudUser>(callback => restarted.Cloud.Accounts.SignIn(token, callback)).Id);
        Assert.Throws<RequestRejectedException>(() => restarted.Await<CloudUser>(callback => restarted.Cloud.Accounts.SignIn(token, callback)));

        // An id token proves the identity, but does not allow signing in.
        var idToken = restarted.Await<string>(restarted.Cloud.Accounts.GetIdToken);
        Assert.Throws<RequestRejectedException>(() => stranger.Await<CloudUser>(callback => stranger.Cloud.Accounts.SignIn(idToken, callback)));
    }

    [Fact]
    public void Only_a_deleted_account_is_reported_as_deleted_to_its_other_devices()
    {
        Device phone = Open().SignInAs("Anna"), laptop = Open();
        var (accountId, code) = (phone.Id, phone.Call("createDeviceCode").GetString("code"));
        laptop.Await<CloudUser>(callback => laptop.Cloud.Accounts.SignIn(code, callback));
        Fields RequestToken(string id) => laptop.Call("generateAccessToken", new() { ["uid"] = id });
        foreach (var missingId in new[] { $"g{new string('0', 24)}", $"openpass{new string('0', 64)}" }) Assert.Empty(RequestToken(missingId));
        phone.Call("deleteAccount");
        Assert.Equal(["deleted"], RequestToken(accountId).Keys);
        // The phone gets a new account, which the laptop must not take for the deleted one.
        var newAccountId = phone.SignInAs("Anna").Id;
        Assert.NotEqual(accountId, newAccountId);
        Assert.Equal(["deleted"], RequestToken(accountId).Keys);
        clock.Advance(TimeSpan.FromDays(91));
        laptop.WaitUntil(() => RequestToken(accountId).Count == 0);
        // The phone keeps the new account even after the cloud has forgotten the deletion.
        Assert.Equal(newAccountId, phone.SignIn("Anna").Id);
    }

    [Fact]
    public void Only_the_owner_learns_on_how_many_devices_the_account_is_used()
    {
        Device phone = Open().SignInAs("Anna"), stranger = Open().SignInAs("Ben"), laptop = Open();
        (long, long) ReadCounts()
        {
            long Read(Device reader) => reader.Read($"User/{phone.Id}").Fields.GetLong("deviceCount");
            return (Read(phone), Read(stranger));
        }
        phone.Merge($"User/{phone.Id}", new() { ["deviceCount"] = 7 });
        Assert.Equal((1, 0), ReadCounts());
        var code = phone.Call("createDeviceCode").GetString("code");
        laptop.Await<CloudUser>(callback => laptop.Cloud.Accounts.SignIn(code, callback));
        Assert.Equal((2, 0), ReadCounts());
        // The laptop keeps access when it enters another account, but counts only when it is back.
        code = stranger.Call("createDeviceCode").GetString("code");
        laptop.Await<CloudUser>(callback => laptop.Cloud.Accounts.SignIn(code, callback));
        Assert.Equal((1, 0), ReadCounts());
        laptop.SignIn(phone.Id);
        Assert.Equal((2, 0), ReadCounts());
    }

    [Fact]
    public void Provider_signature_opens_the_linked_account_on_any_device_but_a_user_id_does_not()
    {
        using var providerKey = new DeviceKey();
        var credential = new Credential("somewhere", providerKey.PrivateKey);
        var anna = Open().SignInAs("Anna");
        var user = anna.Await<CloudUser>(callback => anna.Cloud.Accounts.Link(credential, callback));
        var providerUserId = Assert.Single(user.Providers).UserId;
        anna.Merge($"User/{anna.Id}", new() { ["facebookUserId"] = providerUserId, ["gameData"] = new Fields { ["level"] = 3 } });

        var second = Open().SignInAs("Second");
        bool CanSecondDeviceSee(string field) => second.Read($"User/{anna.Id}").Fields.ContainsKey(field);
        Assert.Equal((false, false), (CanSecondDeviceSee("gameData"), CanSecondDeviceSee("facebookUserId")));
        List<Document> received = [];
        using (second.Cloud.Documents.Subscribe(new("User"), received.AddRange)) second.WaitUntil(() => received.Count > 0);
        Assert.DoesNotContain(received, user => user.Fields.ContainsKey("facebookUserId"));
        Assert.Throws<RequestRejectedException>(() => second.FindIds(new Query("User").Where("facebookUserId", Comparison.Greater, "")));
        Assert.Throws<RequestRejectedException>(() => second.Await<CloudUser>(callback => second.Cloud.Accounts.Link(credential, callback)));
        Assert.Throws<RequestRejectedException>(() => second.Merge($"User/{second.Id}", new() { ["facebookUserId"] = providerUserId }));

        // The user's ID at the provider is no secret. Only with a signature may this request find the account, and give access to its saved progress.
        bool CheckUserProvider(string userId, DeviceKey? key = null) => second.Call("checkUserProvider",
            (key is null ? [] : second.Cloud.Accounts.CreateProof(new("somewhere", key.PrivateKey)))
            .Merge(new() { ["providerId"] = "somewhere", ["providerUid"] = userId })).GetBool("exist");
        Assert.False(CheckUserProvider("somebody"));
        Assert.Throws<RequestRejectedException>(() => CheckUserProvider(providerUserId));
        Assert.Throws<RequestRejectedException>(() => CheckUserProvider(providerUserId, second.Key));
        Assert.False(CanSecondDeviceSee("gameData"));
        Assert.True(CheckUserProvider(providerUserId, providerKey));
        Assert.True(CanSecondDeviceSee("gameData"));
        Assert.Equal(anna.Id, second.Await<CloudUser>(callback => second.Cloud.Accounts.SignIn(credential, callback)).Id);
        // This device is not connected yet: the client has to wait for the challenge before it can sign.
        var third = Open();
        Assert.Equal(anna.Id, third.Await<CloudUser>(callback => third.Cloud.Accounts.SignIn(credential, callback)).Id);
        second.Cloud.Accounts.SignOut();
        Assert.Equal(anna.Id, second.SignIn(anna.Id).Id);

        var deletedId = anna.Id;
        anna.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 30 });
        second.Call("deleteAccount");
        Assert.Throws<RequestRejectedException>(() => anna.Merge($"User/{deletedId}", new() { ["displayName"] = "Anna" }));
        Assert.Throws<RequestRejectedException>(() =>
            anna.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 31 }));
        Assert.Empty(Open().SignInAs("Third").Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks"));
        Assert.NotEqual(anna.Id, second.Await<CloudUser>(callback => second.Cloud.Accounts.SignIn(credential, callback)).Id);
    }

    [Fact]
    public void Account_that_a_provider_opens_is_kept_when_its_only_device_enters_another_one()
    {
        using var providerKey = new DeviceKey();
        var credential = new Credential("somewhere", providerKey.PrivateKey);
        Device phone = Open().SignInAs("Anna"), friend = Open().SignInAs("Ben");
        var accountId = phone.Id;
        phone.Await<CloudUser>(callback => phone.Cloud.Accounts.Link(credential, callback));
        phone.Await<CloudUser>(callback => phone.Cloud.Accounts.SignIn(friend.Call("createDeviceCode").GetString("code"), callback));
        Assert.Equal(friend.Id, phone.Id);
        phone.Await<CloudUser>(callback => phone.Cloud.Accounts.SignIn(credential, callback));
        Assert.Equal((accountId, "Anna"), (phone.Id, phone.Read($"User/{accountId}").Fields.GetString("displayName")));
    }

    [Fact]
    public void Device_code_works_once_and_for_ten_minutes()
    {
        var anna = Open().SignInAs("Anna");
        var secondDevice = Open().SignInAs("Second");
        string[] codes = [.. Enumerable.Range(0, 2).Select(_ => anna.Call("createDeviceCode").GetString("code"))];
        string FindAccountId(string code) => secondDevice.Call("findDeviceCode", new() { ["code"] = code }).GetString("uid");
        CloudUser SignIn(string code) => secondDevice.Await<CloudUser>(callback => secondDevice.Cloud.Accounts.SignIn(code, callback));
        Assert.Equal(anna.Id, FindAccountId(codes[0]));
        Assert.Equal(anna.Id, SignIn(codes[0]).Id);
        Assert.Equal("", FindAccountId(codes[0]));
        Assert.Throws<RequestRejectedException>(() => SignIn(codes[0]));

        clock.Advance(TimeSpan.FromMinutes(11));
        Assert.Equal("", FindAccountId(codes[1]));
        Assert.Throws<RequestRejectedException>(() => SignIn(codes[1]));
    }

    [Theory]
    [InlineData("\u200D\u200D\u200D")]
    [InlineData("\u3164 \u2800\u115F")]
    [InlineData("\uFE0F\u0301\u200B")]
    public void Invisible_names_are_rejected(string name)
    {
        var anna = Open().SignInAs("Anna");
        Assert.Throws<RequestRejectedException>(() => anna.Merge($"User/{anna.Id}", new() { ["displayName"] = name }));
        Assert.Throws<RequestRejectedException>(() => anna.Call("createGuild", new() { ["name"] = name + name }));
        // An invisible character may join several emojis into one.
        anna.Merge($"User/{anna.Id}", new() { ["displayName"] = "👩\u200D🌾" });
        Assert.Equal("👩\u200D🌾", anna.Read($"User/{anna.Id}").Fields.GetString("displayName"));
    }

    [Fact]
    public void Wrong_device_clock_does_not_shorten_the_lifetime_of_documents()
    {
        var anna = Open();
        anna.SignIn("device-of-anna");
        var pastExpiry = Timestamp.From(clock.GetUtcNow().AddDays(-30));
        anna.Merge($"User/{anna.Id}", new() { ["firebaseUserId"] = anna.Id, ["ttl"] = pastExpiry });
        anna.Merge($"UserJourneys/{anna.Id}", new() { ["level"] = 3, ["ttl"] = pastExpiry });
        clock.Advance(TimeSpan.FromMinutes(5));
        anna.Merge($"User/{anna.Id}", new() { ["displayName"] = "Anna" });
        var guildId = anna.Call("createGuild", new() { ["name"] = "Roses" }).GetString("id");
        var messageId = anna.Add("UserChat", new() { ["channel"] = guildId, ["message"] = "Hello", ["typeChat"] = "normal", ["ttl"] = pastExpiry });
        clock.Advance(TimeSpan.FromMinutes(5));
        anna.Merge($"User/{anna.Id}", new() { ["country"] = "NO" });
        Assert.True(anna.Read($"UserJourneys/{anna.Id}").Exists);
        Assert.True(anna.Read($"UserChat/{messageId}").Exists);
    }

    [Fact]
    public void Players_cannot_change_documents_of_others_or_read_private_ones()
    {
        var anna = Open().SignInAs("Anna");
        anna.Merge($"UserJourneys/{anna.Id}", new() { ["level"] = 3 });
        var eve = Open();
        Assert.Throws<RequestRejectedException>(() => eve.Read($"User/{anna.Id}"));
        Assert.Throws<RequestRejectedException>(() => eve.FindIds(new("User")));
        eve.SignInAs("Eve");
        Action[] attempts =
        [
            () => eve.Read($"UserJourneys/{anna.Id}"),
            () => eve.Read($"OwnAccount/{anna.Id}"),
            () => eve.FindIds(new("OwnAccount")),
            () => eve.Read("User/../OwnAccount/x"),
            () => eve.Merge($"User/{anna.Id}", new() { ["displayName"] = "Eve was here" }),
            () => eve.Merge($"UserJourneys/{anna.Id}", new() { ["level"] = 1 }),
            () => eve.Merge($"User/{eve.Id}", new() { ["firebaseUserId"] = anna.Id }),
            () => eve.Merge($"User/{eve.Id}", new() { ["text"] = new string('x', 300_000) }),
            () => eve.Delete($"User/{anna.Id}"),
            () => eve.Add("Leaderboard", new() { ["name"] = "Eve's" }),
            () => eve.FindIds(new Query("User").Where("a' or '1'='1", 1)),
            () => eve.FindIds(new Query("User').x").OrderBy("level")),
            () => eve.Call("dropEverything"),
        ];
        for (var i = 0; i < attempts.Length; i++)
            if (Record.Exception(attempts[i]) is not RequestRejectedException) Assert.Fail($"Attempt {i} was not refused");
        Assert.Empty(eve.FindIds(new("UserJourneys")));

        eve.Merge($"User/{eve.Id}", new() { ["guild"] = "somebody's", ["displayName"] = "E\nve\u202E " + new string('e', 100) });
        var profile = eve.Read($"User/{eve.Id}").Fields;
        Assert.False(profile.ContainsKey("guild"));
        Assert.Equal("E ve eeeee", profile.GetString("displayName")[..10]);
        Assert.True(profile.GetString("displayName").Length <= 50);
        Assert.Equal("Anna", eve.Read($"User/{anna.Id}").Fields.GetString("displayName"));
    }
}
