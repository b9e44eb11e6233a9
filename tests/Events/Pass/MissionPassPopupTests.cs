using System.Numerics;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class MissionPassPopupTests : IDisposable
{
    const int CheckpointCount = 12;

    readonly TemporaryFolder folder = new();
    readonly ManualClock clock = new() { UtcNow = new(2024, 5, 1) };
    readonly Session session;
    MissionPassGameEvent pass = null!;
    int maxPurchasesPerDay;

    public MissionPassPopupTests()
    {
        var checkpoints = Enumerable.Range(0, CheckpointCount)
            .Select(i => $$"""{ "checkpoint": { "missions": ["L,{{(i == 0 ? 0 : 2)}}"], "free": ["C,1"], "vip": ["C,100"] } }""");
        session = new(folder.GetPath("store"), clock, new Settings
        {
            ["GameEvent"] = """{ "events": [ { "key": "pass", "type": "missionpass" } ] }""",
            ["pass"] = $$"""
                { "enable": true, "startDate": "2024-05-01", "loop": { "type": "month", "value": 1, "delay": 0 }, "levelRequired": 5,
                  "checkpoints": [ {{string.Join(", ", checkpoints)}} ] }
                """,
        }, feature: () => pass = new());
        session.Game.Register<IStore>(new LocalStore(() => maxPurchasesPerDay));
    }

    public void Dispose()
    {
        Storage.I.Save();
        folder.Dispose();
    }

    MissionPassPopup WinAndOpen(int wins)
    {
        for (; wins > 0; wins--) session.Win();
        pass.Open();
        session.Input.Wait(5);
        return (MissionPassPopup)StateManager.I.ShowingPopups[^1];
    }

    static int CountClaimable(MissionPassPopup popup) => popup.FindAll<GiftCard>().Count(card => card.Find<PushButton>() is { IsActive: true });

    void Claim(MissionPassPopup popup, int item)
    {
        session.Input.Tap(popup.FindAll<RoadRow>().First(row => row is { IsActive: true } && row.Item == item).FindAll<PushButton>()
            .First(button => button.IsActive));
        session.Input.Wait(3);
    }

    void OpenPassShop(MissionPassPopup popup) => session.Input.Tap(popup.FindAll<PushButton>().First(button => button.Text == "GET THE PASS"));

    [Fact]
    public void Road_moves_by_the_levels_won_since_the_last_visit_and_unlocks_their_gifts()
    {
        WinAndOpen(wins: 1).Close();
        session.Input.Wait(1);
        for (var i = 0; i < 3; i++) session.Win();
        pass.Open();
        session.Input.Wait(0.3f);
        var popup = (MissionPassPopup)StateManager.I.ShowingPopups[^1];
        Assert.Equal((1, 2), (popup.PlayerPosition, CountClaimable(popup)));
        session.Input.Wait(4);
        Assert.Equal((4, 5), (popup.PlayerPosition, CountClaimable(popup)));
        Claim(popup, 3);
        Assert.Equal((1001, 4), (session.Coins, CountClaimable(popup)));
    }

    /// <summary>Opens the road after nine wins, while the player's pin moves along it.</summary>
    MissionPassPopup OpenDuringAnimation()
    {
        WinAndOpen(wins: 1).Close();
        session.Input.Wait(1);
        for (var i = 0; i < 9; i++) session.Win();
        pass.Open();
        session.Input.Wait(1);
        var popup = (MissionPassPopup)StateManager.I.ShowingPopups[^1];
        Assert.InRange(popup.PlayerPosition, 1.1f, 5);
        return popup;
    }

    [Fact]
    public void Tap_anywhere_skips_the_animation_along_the_road()
    {
        var popup = OpenDuringAnimation();
        session.Input.Tap(new Vector2(540, 960));
        session.Input.Wait(0.2f);
        Assert.Equal(10, popup.PlayerPosition);
        Assert.Contains(popup.FindAll<PlayerPin>().Single().FindAll<Label>(), label => label.Text == "0/2");
    }

    [Fact]
    public void Gift_can_be_claimed_during_the_animation_along_the_road()
    {
        var popup = OpenDuringAnimation();
        Claim(popup, 1);
        Assert.Equal((1001, 10), (session.Coins, popup.PlayerPosition));
    }

    [Fact]
    public void Gifts_of_the_pass_can_be_claimed_right_after_buying_it()
    {
        maxPurchasesPerDay = 1;
        var popup = WinAndOpen(wins: 2);
        OpenPassShop(popup);
        session.Input.Wait(1);
        session.Input.Tap(StateManager.I.ShowingPopups[^1].Find<BuyButton>()!);
        session.Input.Wait(2);
        Assert.Equal((popup, 6), (StateManager.I.ShowingPopups.Single(), CountClaimable(popup)));
    }

    [Fact]
    public void Tapped_gift_of_the_pass_says_what_unlocks_it_and_the_shop_how_long_the_pass_lasts()
    {
        var popup = WinAndOpen(wins: 2);
        foreach (var (checkPoint, text) in new[] { (2, "Activate Mission Pass"), (3, "Pass levels") })
        {
            session.Input.Tap(popup.FindAll<RoadRow>().First(row => row is { IsActive: true } && row.Item == checkPoint).FindAll<GiftCard>().Last());
            session.Input.Wait(0.5f);
            Assert.Contains(session.Game.Persistent.FindAll<Label>(), label => label.Text.StartsWith(text, StringComparison.Ordinal));
        }
        OpenPassShop(popup);
        session.Input.Wait(1);
        Assert.Contains(StateManager.I.ShowingPopups[^1].FindAll<Label>(), label => label.Text.EndsWith("It lasts until the road closes!", StringComparison.Ordinal));
    }

    [Fact]
    public void Pass_is_offered_once_a_day_after_some_progress()
    {
        maxPurchasesPerDay = 1;
        WinAndOpen(wins: 4).Close();
        session.Input.Wait(1);
        foreach (var popupName in new[] { "MissionPassShop", "MissionPass" })
        {
            pass.Open();
            session.Input.Wait(2);
            Assert.Equal(popupName, StateManager.I.ShowingPopups[^1].Name);
            StateManager.I.ExitPopUpAll();
            session.Input.Wait(1);
        }
    }

    [Fact]
    public void Shop_opened_by_the_player_is_not_offered_again()
    {
        maxPurchasesPerDay = 1;
        WinAndOpen(wins: 4).Close();
        session.Input.Wait(1);
        pass.Open();
        session.Input.Wait(0.3f);
        OpenPassShop((MissionPassPopup)StateManager.I.ShowingPopups[^1]);
        session.Input.Wait(2);
        Assert.Equal(["MissionPass", "MissionPassShop"], StateManager.I.ShowingPopups.Select(popUp => popUp.Name));
        StateManager.I.ExitPopUp();
        session.Input.Wait(2);
        Assert.Equal("MissionPass", StateManager.I.ShowingPopups.Single().Name);
    }

    [Fact]
    public void Bonus_bank_can_be_claimed_after_the_end_of_the_road()
    {
        pass.ActivatePass();
        var popup = WinAndOpen(wins: CheckpointCount + BonusBank.DefaultSteps);
        Claim(popup, CheckpointCount);
        Assert.Equal((1000 + BonusBank.DefaultCoins, 0), (session.Coins, pass.Progress.BonusBankLevel));
    }

    [Fact]
    public void Gifts_and_bonus_bank_cannot_be_claimed_offline()
    {
        pass.ActivatePass();
        var popup = WinAndOpen(wins: CheckpointCount + BonusBank.DefaultSteps);
        session.Network.IsReachable = false;
        Claim(popup, CheckpointCount - 1);
        Claim(popup, CheckpointCount);
        Assert.Equal(1000, session.Coins);
        session.Network.IsReachable = true;
        Claim(popup, CheckpointCount - 1);
        Claim(popup, CheckpointCount);
        Assert.Equal(1001 + BonusBank.DefaultCoins, session.Coins);
    }

    [Fact]
    public void Popup_and_its_shop_close_when_the_season_ends()
    {
        OpenPassShop(WinAndOpen(wins: 2));
        session.Input.Wait(1);
        Assert.Equal(2, StateManager.I.ShowingPopups.Count);
        clock.Advance(TimeSpan.FromDays(31));
        session.Input.Wait(3);
        Assert.Empty(StateManager.I.ShowingPopups);
        Assert.Equal((2, 0), (pass.SeasonNumber, pass.LevelGains.Single().NotShownAtHome));
    }
}
