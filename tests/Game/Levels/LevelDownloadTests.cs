using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>A game that came with two levels of three tiles, and a server that has newer ones.</summary>
public sealed class NewerLevelsTests : IDisposable
{
    const string BuiltIn = "3 3";

    static readonly byte[] good = Pack(6, 9, 3), better = Pack(9, 9, 6, 6);

    readonly SmallWebServer server = new();
    readonly TemporaryFolder content = new();
    readonly FreshGame fresh = new();
    readonly LevelDatabase database;
    readonly IDisposable listening = Log.Listen(_ => { });
    LevelBundleManager manager = null!;

    public NewerLevelsTests()
    {
        Directory.CreateDirectory(content.File("art/tiles"));
        Directory.CreateDirectory(content.File("levels/LevelCollections/DefaultLevel"));
        File.WriteAllBytes(content.File("levels/LevelCollections/DefaultLevel/defaultLevels.datgz"), Pack(3, 3));
        database = new(content.Path) { RemoteLevels = () => manager.RemoteLevel };
    }

    public void Dispose()
    {
        fresh.Dispose();
        listening.Dispose();
        content.Dispose();
        server.Dispose();
    }

    string Kept => string.Join(' ', new DirectoryInfo(fresh.Game.Get<DataFolder>().File("levels")) is { Exists: true } folder
        ? folder.GetFiles().Select(file => file.Name) : []);

    /// <summary>Levels with so many tiles.</summary>
    static byte[] Pack(params int[] tiles) => LevelWriter.Pack([.. tiles.Select(count => SmallLevels.Row(count, kinds: 1))]);

    static Func<Stream, Task> Sending(params byte[][] parts) => async line =>
    {
        foreach (var part in parts) await line.WriteAsync(part);
    };

    /// <summary>What a start of the game with this setting leads to: the number of tiles in each level.</summary>
    string Start(string location)
    {
        Ask(location);
        WaitUntil(() => !manager.IsDownloading);
        return Levels();
    }

    void Ask(string location)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["LevelCollection"] = location });
        manager = new(database);
        manager.DownloadFileLevel();
    }

    /// <summary>Others are at work beside the game, and the machine may be busy.</summary>
    void WaitUntil(Func<bool> condition)
    {
        for (var tries = 0; !condition(); tries++)
        {
            Assert.True(tries < 60_000);
            Thread.Sleep(2);
            fresh.Hand.Wait();
        }
    }

    string Levels() => string.Join(' ', Enumerable.Range(0, (manager.RemoteLevel ?? database.DefaultLevel).TotalLevelCount)
        .Select(index => database.GetLevelData(index)!.GetAmountOfFilledCells()));

    [Fact]
    public void Newer_levels_are_fetched_once_and_serve_until_others_come()
    {
        server.Body = Sending(good);
        Assert.Equal("6 9 3", Start(server.Address + "/spring.datgz?key=1"));
        server.Body = Sending(better);
        Assert.Equal("6 9 3", Start(server.Address + "/spring.datgz"));
        Assert.Equal(1, server.Asked);
        Assert.Equal("9 9 6 6", Start(server.Address + "/summer.datgz"));
        Assert.Equal("summer.datgz", Kept);
        Assert.Equal(BuiltIn, Start(""));
    }

    [Theory]
    [InlineData("/my levels (2).datgz", "my%20levels%20%282%29.datgz")]
    [InlineData("/spring%2Fgarden.datgz", "spring%2Fgarden.datgz")]
    [InlineData("/..%2F..%2Fpreferences.datgz", "..%2F..%2Fpreferences.datgz")]
    public void Whatever_a_collection_is_called_it_is_taken_and_kept_in_its_folder(string address, string kept)
    {
        server.Body = Sending(good);
        for (var start = 0; start < 2; start++) Assert.Equal(("6 9 3", kept, 1), (Start(server.Address + address), Kept, server.Asked));
    }

    [Fact]
    public void A_file_of_this_computer_is_read_anew_each_time()
    {
        var file = content.File("mine.datgz");
        File.WriteAllBytes(file, good);
        Assert.Equal("6 9 3", Start(file));
        File.WriteAllBytes(file, better);
        Assert.Equal("9 9 6 6", Start(file));
    }

    [Fact]
    public void Whatever_else_comes_changes_nothing()
    {
        var half = good.Length / 2;
        (string What, int? Length, Func<Stream, Task> Body)[] answers =
        [
            ("cut off", good.Length, Sending(good[..half])),
            ("cut off where nobody can tell", null, Sending(good[..half])),
            ("replaced while it is read", null, Sending(good[..half], better[half..])),
            ("endless", null, async line =>
            {
                while (true) await line.WriteAsync(new byte[1 << 16]);
            }),
            ("slow", good.Length, async line =>
            {
                foreach (var each in good)
                {
                    await line.WriteAsync(new[] { each });
                    await Task.Delay(50);
                }
            }),
            ("no levels", null, Sending("<html>"u8.ToArray())),
            ("older", null, Sending(Pack(9))),
            ("a level that cannot be won", null, Sending(Pack(6, 9, 7))),
            ("a level that never ends", null, Sending(LevelWriter.Pack([SmallLevels.Row(6, kinds: 1), SmallLevels.Piles(60)]))),
        ];
        Assert.Equal(BuiltIn, Start(server.Address + "/unknown.txt"));
        foreach (var isFirst in new[] { true, false })
        {
            foreach (var (index, (what, length, body)) in answers.Index())
            {
                (server.Length, server.Body) = (length, body);
                var asked = server.Asked;
                fresh.Game.Register<IFileStorage>(what == "slow" ? new SystemFileStorage { Longest = TimeSpan.FromSeconds(1) }
                    : new SystemFileStorage());
                Assert.Equal((what, isFirst ? BuiltIn : "6 9 3", asked + 1), (what, Start($"{server.Address}/{index}.datgz"), server.Asked));
            }
            (server.Length, server.Body) = (null, Sending(good));
            fresh.Game.Register<IFileStorage>(new SystemFileStorage());
            Assert.Equal("6 9 3", Start(server.Address + "/good.datgz"));
        }
    }

    [Fact]
    public void Some_addresses_are_never_asked()
    {
        server.Body = Sending(good);
        string[] locations =
        [
            "levels.datgz", "http://example.org/levels.datgz", "file://example.org/levels.datgz",
            server.Address, server.Address + "/levels.txt",
        ];
        Assert.All(locations, location => Assert.Equal(BuiltIn, Start(location)));
        Assert.Equal(0, server.Asked);
    }

    [Fact]
    public void A_level_in_progress_stays_as_it_is()
    {
        GameData.SetLevel(14);
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("test", 0);
        server.Body = Sending(good);
        Ask(server.Address + "/levels.datgz");
        WaitUntil(() => Kept == "levels.datgz");
        Gameplay.I.RestartGame("test", "test");
        fresh.Hand.Wait(2);
        Assert.Equal(BuiltIn, Levels());
        Gameplay.I.OnWinLevel();
        fresh.Hand.Wait();
        Assert.Equal("6 9 3", Levels());
    }
}
