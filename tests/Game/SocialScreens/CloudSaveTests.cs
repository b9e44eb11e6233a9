using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.MiniGames;
using Trillium.Ports;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tests;

/// <summary>One player with two devices.</summary>
public sealed class CloudSaveTests : IDisposable
{
    static readonly Stored<int> race = new("raceOfTests", 0, Fate.Account);

    readonly CloudHost host = new(new SqliteDatabase(), new());
    readonly TestDevice phone, desk;

    public CloudSaveTests()
    {
        phone = new(host, 30);
        desk = new(host, 3);
        desk.Do(() => { Game.Current.Scope.Run(SignInRoad.Walk(SignInType.Device)); });
        desk.AnswerAll(phone.ShowCode());
        desk.VisitHome();
    }

    public void Dispose()
    {
        phone.Dispose();
        desk.Dispose();
        host.Dispose();
    }

    static int Coins(TestDevice device) => device.Do(() => Stock.Coins.Count);

    static void Play(TestDevice device, int levels, int coins = 0) => device.Do(() =>
    {
        GameData.SetLevel(GameData.GetCurrentLevel() + levels);
        Stock.Coins.Change(coins, "level");
    });

    [Fact]
    public void Played_in_turn_nothing_is_lost()
    {
        var (level, coins) = (30, Coins(phone));
        foreach (var device in new[] { phone, desk, desk, phone, desk })
        {
            device.VisitHome();
            Assert.Equal((level, coins), (device.Level, Coins(device)));
            Play(device, levels: 2, coins: -15);
            (level, coins) = (level + 2, coins - 15);
            device.VisitHome();
        }
    }

    [Fact]
    public void Played_at_once_the_higher_garden_stays_and_what_was_bought_is_added_once()
    {
        Play(phone, levels: 1);
        phone.Do(() => Receipts.Write(() => Stock.Coins.Change(500, "shop")));
        Play(desk, levels: 9);
        var coins = Coins(desk) + 500;
        for (var i = 0; i < 3; i++)
        {
            phone.VisitHome();
            desk.VisitHome();
        }
        foreach (var device in new[] { phone, desk }) Assert.Equal((39, coins), (device.Level, Coins(device)));
    }

    /// <summary>A device that lay aside still remembers purchases that are no longer on the account's list.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void However_much_was_bought_nothing_comes_a_second_time(int purchases)
    {
        Buy(phone, 20);
        phone.VisitHome();
        desk.VisitHome();
        Buy(phone, purchases);
        Play(phone, levels: 1);
        phone.VisitHome();
        var coins = Coins(phone);
        // Something has changed here, too.
        Play(desk, levels: 0, coins: -1);
        desk.VisitHome();
        Assert.Equal((31, coins), (desk.Level, Coins(desk)));

        static void Buy(TestDevice device, int times) => device.Do(() =>
        {
            for (var i = 0; i < times; i++) Receipts.Write(() => Stock.Coins.Change(100, "shop"));
        });
    }

    [Fact]
    public void What_is_over_on_one_device_does_not_come_back_from_the_other()
    {
        phone.Do(() => race.Value = 67);
        phone.VisitHome();
        desk.VisitHome();
        phone.Do(() => race.Delete());
        phone.VisitHome();
        desk.VisitHome();
        Assert.False(desk.Do(() => race.Exists));
    }

    /// <summary>Else its prize is paid once on each device.</summary>
    [Fact]
    public void A_butterfly_that_was_followed_on_one_device_waits_on_no_other()
    {
        foreach (var device in new[] { phone, desk })
        {
            device.Do(() => { Game.Current.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = "12|4|50|0" }); });
            Assert.NotNull(device.Do(() => MiniGameOffer.Current));
        }
        phone.Do(MiniGameOffer.OnPlayed);
        phone.VisitHome();
        desk.VisitHome();
        Assert.Null(desk.Do(() => MiniGameOffer.Current));
    }

    [Fact]
    public void A_code_that_is_shown_overwrites_nothing_of_another_device()
    {
        Play(phone, levels: 5);
        phone.VisitHome();
        desk.Do(() => UserManager.I.LoadUser(), seconds: 1);
        desk.ShowCode();
        desk.VisitHome();
        Assert.Equal((35, 35), (phone.Level, desk.Level));
    }

    [Fact]
    public void A_code_that_has_had_its_time_says_so_also_when_the_window_was_minimised_meanwhile()
    {
        var popUp = phone.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()));
        bool Says(string text) => phone.Do(() => popUp.FindAll<Label>().Any(label => label.Text.StartsWith(text)));
        phone.Do(() => { }, seconds: 3);
        Assert.True(Says("Good once, for 9:5"));
        phone.Rest(TimeSpan.FromMinutes(11));
        Assert.True(Says("This code has had its time"));
    }

    [Theory]
    [InlineData("diamond", "many")]
    [InlineData("diamond", "-5")]
    [InlineData("diamond", "99999999999999999999")]
    [InlineData("level", "99999999999999999999")]
    [InlineData("level", "")]
    public void A_damaged_field_lowers_nothing(string key, string text)
    {
        Play(phone, levels: 0, coins: 37);
        phone.VisitHome();
        var (level, coins) = (phone.Level, Coins(phone));
        desk.Do(() => UserManager.I.UpdateProfile(new() { ["gameData"] = new Fields { [key] = text }, ["gameVersion"] = "damaged" }), seconds: 1);
        phone.VisitHome();
        Assert.Equal((level, coins), (phone.Level, Coins(phone)));
        Play(phone, levels: 1);
        phone.VisitHome();
        desk.VisitHome();
        Assert.Equal((level + 1, coins), (desk.Level, Coins(desk)));
    }

    [Fact]
    public void While_the_line_is_cut_one_plays_on_and_it_is_made_up_for_later()
    {
        Play(phone, levels: 5);
        phone.Cloud.Left = 1;
        phone.VisitHome();
        Assert.Equal(35, phone.Level);
        phone.VisitHome();
        desk.VisitHome();
        Assert.Equal(35, desk.Level);
    }
}
