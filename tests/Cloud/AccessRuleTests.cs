using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

public class RightsTests : CloudTest
{
    readonly HandClock clock = new();

    protected override TimeProvider Time => clock;

    [Fact]
    public void An_account_opens_for_its_own_devices_alone()
    {
        var anna = Open();
        anna.SignIn("device-of-anna");
        var id = anna.Id;
        Assert.DoesNotContain("anna", id, StringComparison.Ordinal);
        anna.Named("Anna");
        var stranger = Open();
        Assert.Throws<Refusal>(() => stranger.SignIn(id));
        Assert.Empty(stranger.Call("generateAccessToken", new() { ["uid"] = id }));
        Assert.NotEqual(id, stranger.SignIn("device-of-anna").Id);

        // The same device after a new start, by the name of the device and by the id that it has remembered.
        var again = Open(anna.Key);
        Assert.Equal(id, again.SignIn("device-of-anna").Id);
        Assert.Equal(id, again.SignIn(id).Id);
        var token = again.Call("generateAccessToken", new() { ["uid"] = id }).Text("accessToken");
        Assert.Equal(id, again.Get<CloudUser>(answer => again.Cloud.Accounts.SignIn(token, answer)).Id);
        Assert.Throws<Refusal>(() => again.Get<CloudUser>(answer => again.Cloud.Accounts.SignIn(token, answer)));

        // What proves to others who somebody is does not let them in.
        var proof = again.Get<string>(again.Cloud.Accounts.IdToken);
        Assert.Throws<Refusal>(() => stranger.Get<CloudUser>(answer => stranger.Cloud.Accounts.SignIn(proof, answer)));
    }

    [Fact]
    public void A_person_at_a_provider_opens_one_account_on_every_device()
    {
        using var person = new DeviceKey();
        var credential = new Credential("somewhere", person.Secret);
        var anna = Open().Named("Anna");
        var user = anna.Get<CloudUser>(answer => anna.Cloud.Accounts.Link(credential, answer));
        var known = Assert.Single(user.Providers).UserId;
        anna.Merge($"User/{anna.Id}", new() { ["facebookUserId"] = known, ["gameData"] = new Fields { ["level"] = 3 } });

        var second = Open().Named("Second");
        bool Sees(string field) => second.Read($"User/{anna.Id}").Fields.ContainsKey(field);
        Assert.Equal((false, false), (Sees("gameData"), Sees("facebookUserId")));
        List<Document> heard = [];
        using (second.Cloud.Documents.Listen(new("User"), heard.AddRange)) second.Until(() => heard.Count > 0);
        Assert.DoesNotContain(heard, user => user.Fields.ContainsKey("facebookUserId"));
        Assert.Throws<Refusal>(() => second.Find(new Query("User").Where("facebookUserId", Comparison.Greater, "")));
        Assert.Throws<Refusal>(() => second.Get<CloudUser>(answer => second.Cloud.Accounts.Link(credential, answer)));
        Assert.Throws<Refusal>(() => second.Merge($"User/{second.Id}", new() { ["facebookUserId"] = known }));
        Assert.True(second.Call("checkUserProvider", new() { ["providerId"] = "somewhere", ["providerUid"] = known }).Flag("exist"));
        Assert.True(Sees("gameData"));
        Assert.Equal(anna.Id, second.Get<CloudUser>(answer => second.Cloud.Accounts.SignIn(credential, answer)).Id);
        second.Cloud.Accounts.SignOut();
        Assert.Equal(anna.Id, second.SignIn(anna.Id).Id);

        // Whoever has deleted it begins anew, on each device, and has left no trace.
        var id = anna.Id;
        anna.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = 30 });
        second.Call("deleteAccount");
        Assert.Throws<Refusal>(() => anna.Merge($"User/{id}", new() { ["displayName"] = "Anna" }));
        Assert.Throws<Refusal>(() => anna.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = 31 }));
        Assert.Empty(Open().Named("Third").Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players }).List("topRanks"));
        Assert.NotEqual(anna.Id, second.Get<CloudUser>(answer => second.Cloud.Accounts.SignIn(credential, answer)).Id);
    }

    [Fact]
    public void A_code_that_one_device_shows_opens_its_account_on_another_once_and_for_ten_minutes()
    {
        var anna = Open().Named("Anna");
        var second = Open().Named("Second");
        string[] codes = [.. Enumerable.Range(0, 2).Select(_ => anna.Call("createDeviceCode").Text("code"))];
        string Find(string code) => second.Call("findDeviceCode", new() { ["code"] = code }).Text("uid");
        CloudUser Enter(string code) => second.Get<CloudUser>(answer => second.Cloud.Accounts.SignIn(code, answer));
        Assert.Equal(anna.Id, Find(codes[0]));
        Assert.Equal(anna.Id, Enter(codes[0]).Id);
        Assert.Equal("", Find(codes[0]));
        Assert.Throws<Refusal>(() => Enter(codes[0]));

        clock.Pass(TimeSpan.FromMinutes(11));
        Assert.Equal("", Find(codes[1]));
        Assert.Throws<Refusal>(() => Enter(codes[1]));
    }

    [Theory]
    [InlineData("\u200D\u200D\u200D")]
    [InlineData("\u3164 \u2800\u115F")]
    [InlineData("\uFE0F\u0301\u200B")]
    public void A_name_that_nobody_would_see_is_none(string name)
    {
        var anna = Open().Named("Anna");
        Assert.Throws<Refusal>(() => anna.Merge($"User/{anna.Id}", new() { ["displayName"] = name }));
        Assert.Throws<Refusal>(() => anna.Call("createGuild", new() { ["name"] = name + name }));
        // A picture of several is one.
        anna.Merge($"User/{anna.Id}", new() { ["displayName"] = "👩\u200D🌾" });
        Assert.Equal("👩\u200D🌾", anna.Read($"User/{anna.Id}").Fields.Text("displayName"));
    }

    [Fact]
    public void What_a_device_whose_clock_is_behind_writes_lasts_as_long_as_anybodys()
    {
        var anna = Open();
        anna.SignIn("device-of-anna");
        var past = Stamp.Of(clock.GetUtcNow().AddDays(-30));
        anna.Merge($"User/{anna.Id}", new() { ["firebaseUserId"] = anna.Id, ["ttl"] = past });
        anna.Merge($"UserJourneys/{anna.Id}", new() { ["level"] = 3, ["ttl"] = past });
        clock.Pass(TimeSpan.FromMinutes(5));
        anna.Merge($"User/{anna.Id}", new() { ["displayName"] = "Anna" });
        var guild = anna.Call("createGuild", new() { ["name"] = "Roses" }).Text("id");
        var message = anna.Add("UserChat", new() { ["channel"] = guild, ["message"] = "Hello", ["typeChat"] = "normal", ["ttl"] = past });
        clock.Pass(TimeSpan.FromMinutes(5));
        anna.Merge($"User/{anna.Id}", new() { ["country"] = "NO" });
        Assert.True(anna.Read($"UserJourneys/{anna.Id}").Exists);
        Assert.True(anna.Read($"UserChat/{message}").Exists);
    }

    [Fact]
    public void Nobody_reads_or_writes_what_belongs_to_others()
    {
        var anna = Open().Named("Anna");
        anna.Merge($"UserJourneys/{anna.Id}", new() { ["level"] = 3 });
        var eve = Open();
        Assert.Throws<Refusal>(() => eve.Read($"User/{anna.Id}"));
        Assert.Throws<Refusal>(() => eve.Find(new("User")));
        eve.Named("Eve");
        Action[] attempts =
        [
            () => eve.Read($"UserJourneys/{anna.Id}"),
            () => eve.Read($"OwnAccount/{anna.Id}"),
            () => eve.Find(new("OwnAccount")),
            () => eve.Read("User/../OwnAccount/x"),
            () => eve.Merge($"User/{anna.Id}", new() { ["displayName"] = "Eve was here" }),
            () => eve.Merge($"UserJourneys/{anna.Id}", new() { ["level"] = 1 }),
            () => eve.Merge($"User/{eve.Id}", new() { ["firebaseUserId"] = anna.Id }),
            () => eve.Merge($"User/{eve.Id}", new() { ["text"] = new string('x', 300_000) }),
            () => eve.Delete($"User/{anna.Id}"),
            () => eve.Add("Leaderboard", new() { ["name"] = "Eve's" }),
            () => eve.Find(new Query("User").Where("a' or '1'='1", 1)),
            () => eve.Find(new Query("User').x").OrderBy("level")),
            () => eve.Call("dropEverything"),
        ];
        for (var i = 0; i < attempts.Length; i++)
            if (Record.Exception(attempts[i]) is not Refusal) Assert.Fail($"Attempt {i} was not refused");
        Assert.Empty(eve.Find(new("UserJourneys")));

        eve.Merge($"User/{eve.Id}", new() { ["guild"] = "somebody's", ["displayName"] = "E\nve\u202E " + new string('e', 100) });
        var user = eve.Read($"User/{eve.Id}").Fields;
        Assert.False(user.ContainsKey("guild"));
        Assert.Equal("E ve eeeee", user.Text("displayName")[..10]);
        Assert.True(user.Text("displayName").Length <= 50);
        Assert.Equal("Anna", eve.Read($"User/{anna.Id}").Fields.Text("displayName"));
    }
}
