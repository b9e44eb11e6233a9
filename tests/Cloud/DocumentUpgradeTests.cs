using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>What earlier versions of the cloud have written in another way than this one does.</summary>
public sealed class EarlierDocumentTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly CloudHost host;
    readonly Store store;
    readonly Device anna, eve;

    public EarlierDocumentTests()
    {
        host = new(new SqliteDatabase(folder.File("cloud.db")), log: Console.Error.WriteLine);
        Device Open(string name) => new Device(key => new LocalCloud(host, key)).Named(name);
        (anna, eve) = (Open("Anna"), Open("Eve"));
        store = new(new SqliteDatabase(folder.File("cloud.db")), TimeProvider.System);
    }

    public void Dispose()
    {
        store.Dispose();
        host.Dispose();
        folder.Dispose();
    }

    [Fact]
    public void A_garden_in_the_players_document_is_still_theirs_alone()
    {
        var path = new DocumentPath(Collections.User, anna.Id);
        Write(path, new() { ["gameData"] = new Fields { ["level"] = 300 } });

        static long LevelIn(Document user) => user.Fields.Find("gameData.level") is long level ? level : 0;
        Document Read(Device who) => who.Read($"User/{anna.Id}");
        Assert.Equal((300, 0), (LevelIn(Read(anna)), LevelIn(Read(eve))));
        Assert.All(eve.Get<IReadOnlyList<Document>>(answer => eve.Cloud.Documents.Find(new("User"), answer)), user => Assert.Equal(0, LevelIn(user)));

        anna.Merge($"User/{anna.Id}", new() { ["portrait"] = "3" });
        Assert.Equal((300, 0), (LevelIn(Read(anna)), LevelIn(store.Read(path))));
        var id = anna.Id;
        anna.Call("deleteAccount");
        Assert.False(store.Read(new(Collections.Garden, id)).Exists);
    }

    /// <summary>Else nothing that they play would ever be kept again.</summary>
    [Fact]
    public void Who_has_a_name_that_is_refused_today_keeps_it_and_goes_on()
    {
        Write(new(Collections.User, anna.Id), new() { ["displayName"] = "Admin" });
        anna.Merge($"User/{anna.Id}", new() { ["gameData"] = new Fields { ["level"] = 300 } });
        var user = anna.Read($"User/{anna.Id}").Fields;
        Assert.Equal(("Admin", 300L), (user.Text("displayName"), user.Find("gameData.level")));
    }

    [Fact]
    public void A_document_that_lies_where_none_would_be_written_today_is_in_nobodys_way()
    {
        Write(DocumentPath.Stored($"User/{anna.Id}/UserMail/1"), new() { ["uid"] = anna.Id });
        Assert.Equal(2, eve.Find(new("User")).Count());
    }

    void Write(DocumentPath path, Fields fields)
    {
        store.Begin();
        store.Merge(path, fields);
        store.Commit();
    }
}
