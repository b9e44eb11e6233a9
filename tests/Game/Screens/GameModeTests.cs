using Trillium.Ads;
using Trillium.App;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>A kind of level that the game has never seen gets all that surrounds the levels of the road.</summary>
public sealed class OtherLevelTests : IDisposable
{
    const int Level = 14;

    readonly FreshGame fresh = new();
    readonly CoinToss toss;

    public OtherLevelTests()
    {
        GameData.SetLevel(Level);
        fresh.Game.Get<LocalAdNetwork>().Viewer = () => true;
        FirebaseRemoteConfigMgr.Fetch();
        toss = fresh.Game.Lasting.Add(new CoinToss());
        StateManager.I.Begin("Home", enters: true);
        StateHome.I.Stay.Cancel();
        StateHome.I.Play(toss);
        fresh.Hand.Wait(4);
    }

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void It_has_a_second_chance_chests_a_break_for_an_ad_and_the_way_on_and_home()
    {
        Stock.Coins.Set(5000);
        Toss("TAILS");
        Tap("900");
        Assert.Equal((4100, false), (Stock.Coins.Count, StateManager.I.IsPopUpShowing));

        // What is new at home would lead there.
        while (HomePopupSequence.I.AnnounceNews()) { }
        var (flowers, piggyBank) = (GameData.GetLevelChestRewardNext(), PiggyBankController.GetPiggybankProgress());
        Toss("HEADS");
        Assert.Equal((flowers + 1, piggyBank + PiggyBankController.CoinsPerLevel),
            (GameData.GetLevelChestRewardNext(), PiggyBankController.GetPiggybankProgress()));
        // There were no stars that could be multiplied.
        Assert.True(fresh.Hand.WaitUntil(() => StateManager.I.ShowingPopups is [StateClear { IsListening: true }]));

        List<string> breaks = [];
        InterstitialGate.I.Shown += breaks.Add;
        InterstitialTimer.I.Restart();
        for (var wins = 0; wins < FirebaseRemoteConfigMgr.WinsBetweenInters; wins++) InterstitialTimer.CountWin();
        fresh.Hand.Wait(31);
        Tap("NEXT");
        Assert.Equal(["WinNext"], breaks);
        Toss("TAILS");
        Tap("GIVE UP");
        Tap("HOME");
        fresh.Hand.Wait(2);
        Assert.Equal(("Home", Gameplay.I.Road), (StateManager.I.CurrentStateName, Gameplay.I.Mode));
        Assert.Null(toss.Find<PushButton>());
    }

    [Fact]
    public void A_win_beside_the_road_leaves_the_player_where_they_were_on_it()
    {
        var tiles = NewPackController.GetLevelProgressUnlockPack();
        Toss("HEADS");
        Assert.Equal((Level, tiles), (GameData.GetCurrentLevel(), NewPackController.GetLevelProgressUnlockPack()));
    }

    [Fact]
    public void Where_hearts_are_counted_a_lost_level_begins_anew_only_as_long_as_there_are_some()
    {
        var dear = fresh.Game.Lasting.Add(new DearToss { Hearts = 1 });
        Gameplay.I.PlayGame("test", 0, dear);
        fresh.Hand.Wait(1);
        Assert.Null(toss.Find<PushButton>());
        for (var hearts = 1; hearts >= 0; hearts--)
        {
            Assert.Equal(hearts, dear.Hearts);
            fresh.Hand.Tap(dear.FindAll<PushButton>().First(button => button.Text == "TAILS"));
            fresh.Hand.Wait(2);
            // There is no second chance.
            Assert.True(StateManager.I.IsShowingPopUp(StateFail.Id));
            Tap("TRY AGAIN");
        }
        Assert.True(StateManager.I.IsShowingPopUp(StateFail.Id));
    }

    sealed class DearToss : CoinToss
    {
        public int Hearts { get; set; }
        public override bool HasSecondChance => false;
        public override bool TryEnter() => Hearts > 0 && Hearts-- > 0;
    }

    void Toss(string side)
    {
        fresh.Hand.Tap(toss.FindAll<PushButton>().First(button => button.Text == side));
        fresh.Hand.Wait(2);
    }

    void Tap(string word)
    {
        fresh.Hand.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.IsActive && button.Text == word));
        fresh.Hand.Wait(4);
    }
}
