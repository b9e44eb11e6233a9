using System.Text;
using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class SaveGameManagerTests : IDisposable
{
    const string LegacyFileName = "jfqxbmnhutwgeiulrxfmbjcfeav";

    readonly TemporaryFolder folder = new();
    DataFolder dataFolder = null!;

    public SaveGameManagerTests() => Restart();

    public void Dispose() => folder.Dispose();

    /// <summary>Stores a number of coins. <see cref="SetData"/> sets it to -1 if the text is empty, and throws if other text contains no
    /// digits.</summary>
    sealed class SavedCoins : ISaveData
    {
        public int Coins;
        public bool DataChanged { get; set; }
        public string GetData() => $$"""{"coins":{{Coins}}}""";
        public void SetData(string data) => Coins = data.Length == 0 ? -1 : int.Parse(string.Concat(data.Where(char.IsDigit)));

        public void SetCoins(int coins)
        {
            Coins = coins;
            DataChanged = true;
        }
    }

    [Fact]
    public void Data_registered_late_is_loaded_and_overwrites_nothing()
    {
        var (early, late) = (new SavedCoins(), new SavedCoins());
        SaveGameManager.I.RegisterMandatoryData("early", early);
        SaveGameManager.I.RegisterMandatoryData("late", late);
        early.SetCoins(5);
        Assert.False(SaveGameManager.I.Save());
        SaveGameManager.I.Load();
        Assert.Equal(-1, early.Coins);
        early.SetCoins(100);
        late.SetCoins(200);
        Assert.True(SaveGameManager.I.Save());

        Restart();
        SaveGameManager.I.RegisterMandatoryData("early", early = new());
        SaveGameManager.I.Load();
        early.SetCoins(101);
        SaveGameManager.I.Save();
        SaveGameManager.I.RegisterMandatoryData("late", late = new());
        Assert.Equal((101, 200), (early.Coins, late.Coins));
    }

    [Fact]
    public void Unreadable_data_is_reset_and_backed_up_without_affecting_other_data()
    {
        using var _ = Log.Capture(_ => { });
        new Stored<string>("save/broken", "", StorageScope.Device).Value = "{damaged";
        new Stored<string>("save/whole", "", StorageScope.Device).Value = "{\"coins\":7}";
        var (damaged, intact) = (new SavedCoins(), new SavedCoins());
        SaveGameManager.I.RegisterMandatoryData("broken", damaged);
        SaveGameManager.I.RegisterMandatoryData("whole", intact);
        SaveGameManager.I.Load();
        Assert.Equal((-1, 7), (damaged.Coins, intact.Coins));
        damaged.SetCoins(9);
        SaveGameManager.I.Save();
        Assert.Equal("{damaged", new Stored<string>("save/broken~", "", StorageScope.Device).Value);
    }

    [Theory]
    [InlineData("", true, 9)]
    [InlineData("_", true, 9)]
    [InlineData("", false, -1)]
    public void Legacy_obfuscated_file_is_migrated_only_on_its_own_device(string filePrefix, bool isOwnDevice, int coins)
    {
        using var _ = Log.Capture(_ => { });
        var bytes = Encoding.UTF8.GetBytes("""{"_keys":["purse"],"_values":["{\"coins\":9}"]}""");
        var key = Encoding.UTF8.GetBytes(isOwnDevice ? dataFolder.DeviceId : Guid.NewGuid().ToString("N"));
        Directory.CreateDirectory(dataFolder.Path);
        File.WriteAllBytes(dataFolder.GetPath(filePrefix + LegacyFileName), [.. bytes.Select((each, i) => (byte)(each ^ key[i % key.Length]))]);

        var purse = new SavedCoins();
        SaveGameManager.I.RegisterMandatoryData("purse", purse);
        SaveGameManager.I.Load();
        Assert.Equal(coins, purse.Coins);
        purse.SetCoins(10);
        SaveGameManager.I.Save();
        Restart();
        SaveGameManager.I.RegisterMandatoryData("purse", purse = new());
        SaveGameManager.I.Load();
        Assert.Equal(10, purse.Coins);
    }

    [Fact]
    public void Ad_data_of_earlier_versions_is_migrated_once()
    {
        new Stored<string>("save/ads", "", StorageScope.Device).Value = """{"RemoveAdsWithDuration":false,"RemoveAds":true,"RewardAdsViewed":12}""";
        LoadAdData();
        Assert.Equal((true, 12), (GameData.IsRemovedAds(), AdsManager.I.GetRewardAdsViewNumber()));
        // The device changes to an account in which ads were not removed. The old data must not remove them again.
        GameData.SetRemoveAds(false);
        Storage.I.Save();
        Restart();
        LoadAdData();
        Assert.Equal((false, 12), (GameData.IsRemovedAds(), AdsManager.I.GetRewardAdsViewNumber()));

        static void LoadAdData()
        {
            SaveGameManager.I.RegisterMandatoryData("ads", AdsManager.I);
            SaveGameManager.I.Load();
        }
    }

    void Restart()
    {
        var game = new Game();
        dataFolder = game.Register(new DataFolder(folder.Path));
        game.Register(new Storage(new(dataFolder.GetPath("preferences"))));
    }
}
