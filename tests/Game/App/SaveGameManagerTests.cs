using Trillium.App;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class SaveGameManagerTests : IDisposable
{
    readonly Game game = new();
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    sealed class Purse : ISaveData
    {
        public int Coins;
        public bool DataChanged { get; set; }
        public object GetData() => new Dictionary<string, int> { ["coins"] = Coins };
        public void SetData(string data) => Coins = data.Length == 0 ? -1 : int.Parse(string.Concat(data.Where(char.IsDigit)));

        public void Put(int coins)
        {
            Coins = coins;
            DataChanged = true;
        }
    }

    (SaveGameManager Saves, Purse Purse) Start(string game = "")
    {
        var saves = new SaveGameManager(new(folder.Path, game));
        var purse = new Purse();
        saves.RegisterMandatoryData("purse", purse);
        return (saves, purse);
    }

    string MainFile => Directory.GetFiles(folder.Path, "jfqx*", SearchOption.AllDirectories).Single();

    [Fact]
    public void A_file_cut_or_spoilt_at_any_point_leaves_the_last_good_values()
    {
        using var quiet = Log.Listen(_ => { });
        var (saves, purse) = Start();
        saves.Load();
        Assert.Equal(-1, purse.Coins);
        foreach (var coins in new[] { 100, 200 })
        {
            purse.Put(coins);
            Assert.True(saves.Save());
        }
        var (whole, path) = (File.ReadAllBytes(MainFile), MainFile);

        for (var length = 0; length <= whole.Length; length++)
        {
            File.WriteAllBytes(path, whole[..length]);
            Assert.Equal(length == whole.Length ? 200 : 100, Reload());
        }

        File.WriteAllBytes(path, new byte[whole.Length]);
        Assert.Equal(100, Reload());
        // The spoilt file does not push the good one out at the next save.
        (saves, purse) = Start();
        saves.Load();
        purse.Put(300);
        saves.Save();
        File.WriteAllBytes(path, [1, 2, 3]);
        Assert.Equal(100, Reload());

        int Reload()
        {
            var (again, kept) = Start();
            again.Load();
            return kept.Coins;
        }
    }

    [Fact]
    public void Nothing_is_written_before_the_first_load_and_a_failed_write_stays_due()
    {
        using var quiet = Log.Listen(_ => { });
        var (saves, purse) = Start();
        purse.Put(5);
        Assert.False(saves.Save());
        saves.Load();
        purse.Put(7);
        var blocked = Directory.CreateDirectory(folder.File("player/jfqxbmnhutwgeiulrxfmbjcfeav.new"));
        Assert.False(saves.Save());
        Assert.True(purse.DataChanged);
        blocked.Delete();
        Assert.True(saves.Save());
        Assert.False(purse.DataChanged);
    }

    [Fact]
    public void Another_devices_file_means_nothing_here()
    {
        using var quiet = Log.Listen(_ => { });
        var (saves, purse) = Start("one");
        saves.Load();
        purse.Put(9);
        saves.Save();
        var (others, theirs) = Start("two");
        Directory.CreateDirectory(folder.File("player-two"));
        File.Copy(MainFile, MainFile.Replace("player-one", "player-two"));
        others.Load();
        Assert.Equal(-1, theirs.Coins);
    }
}
