using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Downloads levels from a local server or file. In these tests, the built-in collection consists of two levels with three tiles
/// each.</summary>
public sealed class LevelDownloadTests : IDisposable
{
    const string BuiltInTileCounts = "3 3";

    static readonly byte[] collection = PackLevels(6, 9, 3), newCollection = PackLevels(9, 9, 6, 6);

    readonly SmallWebServer server = new();
    readonly TemporaryFolder contentFolder = new();
    readonly FreshGame fresh = new();
    readonly LevelDatabase database;
    readonly IDisposable logSubscription = Log.Capture(_ => { });
    LevelBundleManager manager = null!;

    public LevelDownloadTests()
    {
        Directory.CreateDirectory(contentFolder.GetPath("art/tiles"));
        Directory.CreateDirectory(contentFolder.GetPath("levels/LevelCollections/DefaultLevel"));
        File.WriteAllBytes(contentFolder.GetPath("levels/LevelCollections/DefaultLevel/defaultLevels.datgz"), PackLevels(3, 3));
        database = new(contentFolder.Path) { RemoteLevels = () => manager.RemoteLevels };
    }

    public void Dispose()
    {
        fresh.Dispose();
        logSubscription.Dispose();
        contentFolder.Dispose();
        server.Dispose();
    }

    string StoredFiles => string.Join(' ', new DirectoryInfo(fresh.Game.Get<DataFolder>().GetPath("levels")) is { Exists: true } folder
        ? folder.GetFiles().Select(file => file.Name) : []);

    /// <summary>Returns a packed collection that contains a level for each number of tiles.</summary>
    static byte[] PackLevels(params int[] tileCounts) =>
        LevelWriter.Pack([.. tileCounts.Select(count => SmallLevels.CreateRow(count, kindCount: 1))]);

    static Func<Stream, Task> CreateBody(params byte[][] parts) => async stream =>
    {
        foreach (var part in parts) await stream.WriteAsync(part);
    };

    /// <summary>Downloads levels as at the start of the game. Returns the number of tiles in each level that the game uses afterwards.</summary>
    string Download(string location)
    {
        StartDownload(location);
        WaitUntil(() => !manager.IsUpdating);
        return GetTileCounts();
    }

    void StartDownload(string location)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["LevelCollection"] = location });
        manager = new(database);
        manager.DownloadFileLevel();
    }

    /// <summary>Waits in real time, because downloads run on other threads.</summary>
    void WaitUntil(Func<bool> condition)
    {
        for (var tries = 0; !condition(); tries++)
        {
            Assert.True(tries < 60_000);
            Thread.Sleep(2);
            fresh.Input.Wait();
        }
    }

    string GetTileCounts() => string.Join(' ', Enumerable.Range(0, (manager.RemoteLevels ?? database.DefaultLevel).TotalLevelCount)
        .Select(index => database.GetLevelData(index)!.GetAmountOfFilledCells()));

    [Fact]
    public void Levels_are_downloaded_once_and_used_until_the_file_name_changes()
    {
        server.Body = CreateBody(collection);
        Assert.Equal("6 9 3", Download(server.Address + "/spring.datgz?key=1"));
        server.Body = CreateBody(newCollection);
        Assert.Equal("6 9 3", Download(server.Address + "/spring.datgz"));
        Assert.Equal(1, server.RequestCount);
        Assert.Equal("9 9 6 6", Download(server.Address + "/summer.datgz"));
        Assert.Equal("summer.datgz", StoredFiles);
        Assert.Equal(BuiltInTileCounts, Download(""));
    }

    [Theory]
    [InlineData("/my levels (2).datgz", "my%20levels%20%282%29.datgz")]
    [InlineData("/spring%2Fgarden.datgz", "spring%2Fgarden.datgz")]
    [InlineData("/..%2F..%2Fpreferences.datgz", "..%2F..%2Fpreferences.datgz")]
    public void Collection_with_an_unusual_name_is_stored_inside_its_folder(string path, string file)
    {
        server.Body = CreateBody(collection);
        for (var i = 0; i < 2; i++)
            Assert.Equal(("6 9 3", file, 1), (Download(server.Address + path), StoredFiles, server.RequestCount));
    }

    [Fact]
    public void Local_file_is_read_again_at_each_start()
    {
        var file = contentFolder.GetPath("mine.datgz");
        File.WriteAllBytes(file, collection);
        Assert.Equal("6 9 3", Download(file));
        File.WriteAllBytes(file, newCollection);
        Assert.Equal("9 9 6 6", Download(file));
    }

    [Fact]
    public void Invalid_downloads_change_nothing()
    {
        var halfLength = collection.Length / 2;
        (string Description, int? Length, Func<Stream, Task> Body)[] responses =
        [
            ("cut off", collection.Length, CreateBody(collection[..halfLength])),
            ("cut off without a Content-Length", null, CreateBody(collection[..halfLength])),
            ("replaced while it is read", null, CreateBody(collection[..halfLength], newCollection[halfLength..])),
            ("endless", null, async stream =>
            {
                while (true) await stream.WriteAsync(new byte[1 << 16]);
            }),
            ("slow", collection.Length, async stream =>
            {
                foreach (var each in collection)
                {
                    await stream.WriteAsync(new[] { each });
                    await Task.Delay(50);
                }
            }),
            ("no levels", null, CreateBody("<html>"u8.ToArray())),
            ("older", null, CreateBody(PackLevels(9))),
            ("a level that cannot be won", null, CreateBody(PackLevels(6, 9, 7))),
            ("a level that never ends", null, CreateBody(LevelWriter.Pack([SmallLevels.CreateRow(6, kindCount: 1), SmallLevels.CreateStacks(60)]))),
        ];
        Assert.Equal(BuiltInTileCounts, Download(server.Address + "/unknown.txt"));
        foreach (var usesBuiltIn in new[] { true, false })
        {
            foreach (var (index, (description, length, body)) in responses.Index())
            {
                (server.ContentLength, server.Body) = (length, body);
                var requestCount = server.RequestCount;
                fresh.Game.Register<IFileDownloader>(description == "slow" ? new SystemFileDownloader { MaxDuration = TimeSpan.FromSeconds(1) }
                    : new SystemFileDownloader());
                Assert.Equal((description, usesBuiltIn ? BuiltInTileCounts : "6 9 3", requestCount + 1),
                    (description, Download($"{server.Address}/{index}.datgz"), server.RequestCount));
            }
            (server.ContentLength, server.Body) = (null, CreateBody(collection));
            fresh.Game.Register<IFileDownloader>(new SystemFileDownloader());
            Assert.Equal("6 9 3", Download(server.Address + "/good.datgz"));
        }
    }

    [Fact]
    public void Invalid_addresses_are_never_requested()
    {
        server.Body = CreateBody(collection);
        string[] locations =
        [
            "levels.datgz", "http://example.org/levels.datgz", "file://example.org/levels.datgz",
            server.Address, server.Address + "/levels.txt",
        ];
        Assert.All(locations, location => Assert.Equal(BuiltInTileCounts, Download(location)));
        Assert.Equal(0, server.RequestCount);
    }

    [Fact]
    public void Download_does_not_change_a_level_in_progress()
    {
        GameData.SetLevel(14);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        server.Body = CreateBody(collection);
        StartDownload(server.Address + "/levels.datgz");
        WaitUntil(() => StoredFiles == "levels.datgz");
        Gameplay.I.RestartGame("test", "test");
        fresh.Input.Wait(2);
        Assert.Equal(BuiltInTileCounts, GetTileCounts());
        Gameplay.I.OnWinLevel();
        fresh.Input.Wait();
        Assert.Equal("6 9 3", GetTileCounts());
    }
}
