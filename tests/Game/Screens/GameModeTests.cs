using Trillium.Ads;
using Trillium.App;
using Trillium.DailyReward;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Plays game modes that exist only in the tests.</summary>
public sealed class GameModeTests : IDisposable
{
    const int Level = 14;

    readonly FreshGame fresh = new();
    readonly CoinToss toss;

    public GameModeTests()
    {
        GameData.SetLevel(Level);
        fresh.Game.Get<LocalAdNetwork>().SimulatedViewer = () => true;
        FirebaseRemoteConfigMgr.Fetch();
        toss = fresh.Game.Persistent.Add(new CoinToss());
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        StateHome.I.Play(toss);
        fresh.Input.Wait(4);
    }

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void Other_game_mode_has_second_chances_chests_ads_and_the_usual_buttons()
    {
        Stock.Coins.Set(5000);
        EndLevel("TAILS");
        Tap("900");
        Assert.Equal((4100, false), (Stock.Coins.Count, StateManager.I.IsPopUpShowing));

        // Mark all new features and the daily reward as seen. Otherwise the popup after the win would lead home instead of to the next level.
        while (HomePopupSequence.I.AnnounceNext()) { }
        DailyRewardFeature.OnSeen();
        var (chestFlowers, piggyBankCoins) = (GameData.GetLevelChestRewardNext(), PiggyBankController.GetPiggybankProgress());
        EndLevel("HEADS");
        Assert.Equal((chestFlowers + 1, piggyBankCoins + PiggyBankController.CoinsPerLevel),
            (GameData.GetLevelChestRewardNext(), PiggyBankController.GetPiggybankProgress()));
        // This game mode earns no stars, so the popup that multiplies stars is skipped.
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.ShowingPopups is [StateClear { IsInteractive: true }]));
        Assert.Equal("You Win!", StateManager.I.ShowingPopups[0].FindAll<Ribbon>().Single().Title);

        List<string> shownAds = [];
        InterstitialGate.I.Shown += shownAds.Add;
        InterstitialTimer.I.Restart();
        for (var wins = 0; wins < FirebaseRemoteConfigMgr.MinWinsBetweenInterstitials; wins++) InterstitialTimer.CountWin();
        fresh.Input.Wait(31);
        Tap("NEXT");
        Assert.Equal(["WinNext"], shownAds);
        EndLevel("TAILS");
        Tap("GIVE UP");
        Tap("HOME");
        fresh.Input.Wait(2);
        Assert.Equal(("Home", Gameplay.I.MainMode), (StateManager.I.CurrentStateName, Gameplay.I.Mode));
        Assert.Null(toss.Find<PushButton>());
    }

    [Fact]
    public void Win_in_another_game_mode_changes_neither_the_level_nor_the_progress_towards_new_tiles()
    {
        var newTilesProgress = NewPackController.GetLevelProgressUnlockPack();
        EndLevel("HEADS");
        Assert.Equal((Level, newTilesProgress), (GameData.GetCurrentLevel(), NewPackController.GetLevelProgressUnlockPack()));
    }

    [Fact]
    public void Lost_level_that_costs_a_heart_can_be_repeated_only_while_hearts_are_left()
    {
        var tossWithHearts = fresh.Game.Persistent.Add(new CoinTossWithHearts { Hearts = 1 });
        Gameplay.I.PlayGame("test", 0, tossWithHearts);
        fresh.Input.Wait(1);
        Assert.Null(toss.Find<PushButton>());
        for (var hearts = 1; hearts >= 0; hearts--)
        {
            Assert.Equal(hearts, tossWithHearts.Hearts);
            fresh.Input.Tap(tossWithHearts.FindAll<PushButton>().First(button => button.Text == "TAILS"));
            fresh.Input.Wait(2);
            // This game mode offers no second chance, so the popup of a lost level opens at once.
            Assert.True(StateManager.I.IsShowingPopUp(StateFail.Id));
            Tap("TRY AGAIN");
        }
        Assert.True(StateManager.I.IsShowingPopUp(StateFail.Id));
    }

    sealed class CoinTossWithHearts : CoinToss
    {
        public int Hearts { get; set; }
        public override bool HasSecondChance => false;

        public override void Enter(Action begin)
        {
            if (Hearts > 0 && Hearts-- > 0) begin();
        }
    }

    /// <summary>Taps HEADS to win the level, or TAILS to lose it.</summary>
    void EndLevel(string buttonText)
    {
        fresh.Input.Tap(toss.FindAll<PushButton>().First(button => button.Text == buttonText));
        fresh.Input.Wait(2);
    }

    void Tap(string buttonText)
    {
        fresh.Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.IsActive && button.Text == buttonText));
        fresh.Input.Wait(4);
    }
}
