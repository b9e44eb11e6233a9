using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class StoredGardenTests
{
    [Fact]
    public void One_that_an_older_cloud_has_kept_in_the_players_document_is_still_theirs_alone()
    {
        using var folder = new TemporaryFolder();
        using var host = new CloudHost(new SqliteDatabase(folder.File("cloud.db")), log: Console.Error.WriteLine);
        Device Open(string name) => new Device(key => new LocalCloud(host, key)).Named(name);
        var (anna, eve) = (Open("Anna"), Open("Eve"));
        var path = new DocumentPath(Collections.User, anna.Id);
        using var store = new Store(new SqliteDatabase(folder.File("cloud.db")), TimeProvider.System);
        store.Begin();
        store.Merge(path, new() { ["gameData"] = new Fields { ["level"] = 300 } });
        store.Commit();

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
}
