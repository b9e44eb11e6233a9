using System.Text;
using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class SaveGameManagerTests : IDisposable
{
    const string OldFile = "jfqxbmnhutwgeiulrxfmbjcfeav";

    readonly TemporaryFolder folder = new();
    DataFolder data = null!;

    public SaveGameManagerTests() => Start();

    public void Dispose() => folder.Dispose();

    /// <summary>Coins that do not understand a record without digits.</summary>
    sealed class Purse : ISaveData
    {
        public int Coins;
        public bool DataChanged { get; set; }
        public string GetData() => $$"""{"coins":{{Coins}}}""";
        public void SetData(string data) => Coins = data.Length == 0 ? -1 : int.Parse(string.Concat(data.Where(char.IsDigit)));

        public void Put(int coins)
        {
            Coins = coins;
            DataChanged = true;
        }
    }

    [Fact]
    public void A_block_that_comes_late_finds_its_values_and_overwrites_none()
    {
        var (early, late) = (new Purse(), new Purse());
        SaveGameManager.I.RegisterMandatoryData("early", early);
        SaveGameManager.I.RegisterMandatoryData("late", late);
        early.Put(5);
        Assert.False(SaveGameManager.I.Save());
        SaveGameManager.I.Load();
        Assert.Equal(-1, early.Coins);
        early.Put(100);
        late.Put(200);
        Assert.True(SaveGameManager.I.Save());

        Start();
        SaveGameManager.I.RegisterMandatoryData("early", early = new());
        SaveGameManager.I.Load();
        early.Put(101);
        SaveGameManager.I.Save();
        SaveGameManager.I.RegisterMandatoryData("late", late = new());
        Assert.Equal((101, 200), (early.Coins, late.Coins));
    }

    [Fact]
    public void A_block_that_cannot_be_read_starts_anew_keeps_its_text_and_holds_up_no_other()
    {
        using var _ = Log.Listen(_ => { });
        new Stored<string>("save/broken", "", Fate.Device).Value = "{damaged";
        new Stored<string>("save/whole", "", Fate.Device).Value = "{\"coins\":7}";
        var (broken, whole) = (new Purse(), new Purse());
        SaveGameManager.I.RegisterMandatoryData("broken", broken);
        SaveGameManager.I.RegisterMandatoryData("whole", whole);
        SaveGameManager.I.Load();
        Assert.Equal((-1, 7), (broken.Coins, whole.Coins));
        broken.Put(9);
        SaveGameManager.I.Save();
        Assert.Equal("{damaged", new Stored<string>("save/broken~", "", Fate.Device).Value);
    }

    [Theory]
    [InlineData("", true, 9)]
    [InlineData("_", true, 9)]
    [InlineData("", false, -1)]
    public void The_scrambled_file_of_old_is_taken_over_on_its_own_device(string backup, bool isOwn, int coins)
    {
        using var _ = Log.Listen(_ => { });
        var bytes = Encoding.UTF8.GetBytes("""{"_keys":["purse"],"_values":["{\"coins\":9}"]}""");
        var device = Encoding.UTF8.GetBytes(isOwn ? data.DeviceId : Guid.NewGuid().ToString("N"));
        Directory.CreateDirectory(data.Path);
        File.WriteAllBytes(data.File(backup + OldFile), [.. bytes.Select((each, i) => (byte)(each ^ device[i % device.Length]))]);

        var purse = new Purse();
        SaveGameManager.I.RegisterMandatoryData("purse", purse);
        SaveGameManager.I.Load();
        Assert.Equal(coins, purse.Coins);
        purse.Put(10);
        SaveGameManager.I.Save();
        Start();
        SaveGameManager.I.RegisterMandatoryData("purse", purse = new());
        SaveGameManager.I.Load();
        Assert.Equal(10, purse.Coins);
    }

    [Fact]
    public void The_ads_of_a_file_of_old_are_taken_over_once()
    {
        new Stored<string>("save/ads", "", Fate.Device).Value = """{"RemoveAdsWithDuration":false,"RemoveAds":true,"RewardAdsViewed":12}""";
        Load();
        Assert.Equal((true, 12), (GameData.IsRemovedAds(), AdsManager.I.GetRewardAdsViewNumber()));
        // Another account has not bought them away.
        GameData.SetRemoveAds(false);
        Storage.I.Save();
        Start();
        Load();
        Assert.Equal((false, 12), (GameData.IsRemovedAds(), AdsManager.I.GetRewardAdsViewNumber()));

        static void Load()
        {
            SaveGameManager.I.RegisterMandatoryData("ads", AdsManager.I);
            SaveGameManager.I.Load();
        }
    }

    /// <summary>As after the program was ended and started again.</summary>
    void Start()
    {
        var game = new Game();
        data = game.Register(new DataFolder(folder.Path));
        game.Register(new Storage(new(data.File("preferences"))));
    }
}
