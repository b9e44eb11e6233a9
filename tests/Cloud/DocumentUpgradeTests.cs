using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Tests that documents stored by earlier versions still work.</summary>
public sealed class DocumentUpgradeTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly CloudHost host;
    readonly Store store;
    readonly Device anna, eve;

    public DocumentUpgradeTests()
    {
        host = new(new SqliteDatabase(folder.GetPath("cloud.db")), log: Console.Error.WriteLine);
        Device Open(string name) => new Device(key => new LocalCloud(host, key)).SignInAs(name);
        (anna, eve) = (Open("Anna"), Open("Eve"));
        store = new(new SqliteDatabase(folder.GetPath("cloud.db")), TimeProvider.System);
    }

    public void Dispose()
    {
        store.Dispose();
        host.Dispose();
        folder.Dispose();
    }

    [Fact]
    public void Progress_saved_in_an_old_user_document_stays_private()
    {
        var path = new DocumentPath(Collections.User, anna.Id);
        MergeInStore(path, new() { ["gameData"] = new Fields { ["level"] = 300 } });

        static long GetLevel(Document user) => user.Fields.Find("gameData.level") is long level ? level : 0;
        Document Read(Device device) => device.Read($"User/{anna.Id}");
        Assert.Equal((300, 0), (GetLevel(Read(anna)), GetLevel(Read(eve))));
        Assert.All(eve.Await<IReadOnlyList<Document>>(callback => eve.Cloud.Documents.Find(new("User"), callback)), user =>
            Assert.Equal(0, GetLevel(user)));

        anna.Merge($"User/{anna.Id}", new() { ["portrait"] = "3" });
        Assert.Equal((300, 0), (GetLevel(Read(anna)), GetLevel(store.Read(path))));
        var deletedId = anna.Id;
        anna.Merge($"UserJourneys/{deletedId}", new() { ["level"] = 300 });
        anna.Call("deleteAccount");
        Assert.DoesNotContain(store.FindChangesSince(0), change => change.Path.Id == deletedId && store.Read(change.Path).Exists);
    }

    /// <summary>A name may have been chosen before it was forbidden.</summary>
    [Fact]
    public void Existing_forbidden_name_does_not_prevent_saving()
    {
        MergeInStore(new(Collections.User, anna.Id), new() { ["displayName"] = "Admin" });
        anna.Merge($"User/{anna.Id}", new() { ["gameData"] = new Fields { ["level"] = 300 } });
        var user = anna.Read($"User/{anna.Id}").Fields;
        Assert.Equal(("Admin", 300L), (user.GetString("displayName"), user.Find("gameData.level")));
    }

    /// <summary>Earlier versions stored the name in the account, too, and changed it there after the profile.</summary>
    [Fact]
    public void Account_has_the_name_of_the_profile_even_after_an_earlier_game_has_changed_it()
    {
        MergeInStore(Accounts.GetPath(anna.Id), new() { ["displayName"] = "Before" });
        using var client = new CloudClient(onMessage => host.Connect(onMessage), anna.Key, action => action(), canReconnect: false);
        client.RequestUser("enter", new() { ["token"] = anna.Call("generateAccessToken", new() { ["uid"] = anna.Id }).GetString("accessToken") },
            _ => { });
        host.Work();
        Assert.Equal("Anna", client.User?.DisplayName);
        var name = "";
        client.RequestUser("rename", new() { ["name"] = "Berta" }, answer => name = answer.Value!.DisplayName);
        host.Work();
        Assert.Equal("Anna", name);
    }

    [Fact]
    public void Old_result_that_contains_only_the_name_of_a_team_is_shown_until_the_team_is_removed()
    {
        var team = anna.Call("createGuild", new() { ["name"] = "Roses" });
        MergeInStore(new(Collections.GetTopItems("march"), anna.Id), new() { ["uid"] = anna.Id, ["displayName"] = "Before", ["guildName"] = "Roses" });
        string Describe() => eve.Read($"LeaderboardHistory/march/TopItems/{anna.Id}").Fields is var entry
            ? $"{entry.GetString("displayName")} {entry.GetString("guildName")}" : "";
        Assert.Equal("Anna Roses", Describe());
        Assert.True(BanList.Leaderboards.TryToggle(new SqliteDatabase(folder.GetPath("cloud.db")), team.GetString("id"), out _));
        Assert.Equal("Anna ", Describe());
    }

    [Fact]
    public void Document_with_an_old_path_does_not_break_queries()
    {
        MergeInStore(DocumentPath.ParseStored($"User/{anna.Id}/UserMail/1"), new() { ["uid"] = anna.Id });
        Assert.Equal(2, eve.FindIds(new("User")).Count());
    }

    void MergeInStore(DocumentPath path, Fields fields)
    {
        store.Begin();
        store.Merge(path, fields);
        store.Commit();
    }
}
