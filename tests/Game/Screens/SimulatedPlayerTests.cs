using Trillium.App;
using Trillium.Engine;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class SimulatedPlayerTests
{
    [Fact]
    public void Rewards_shown_in_sixty_levels_match_what_the_player_has_received()
    {
        List<string> errors = [];
        using var logSubscription = Log.Capture(errors.Add, LogLevel.Error);
        using var player = new SimulatedPlayer();
        player.PlayTo(60);

        Assert.Empty(errors);
        Assert.Empty(player.Ledger.Audit());
        // The first seven packs take four levels each, the next five take six. The last two of the sixty levels count towards the next pack.
        Assert.Equal((12, 2), (NewPackController.GetTotalPackUnlocked(), NewPackController.GetLevelProgressUnlockPack()));
        string[] popups = ["StatePiggyBankAnimation", "StarMultiple", "NewPackProgress", "NewPack", "Clear", "TimeUp", "OpenChest"];
        // If the player has not lost a level yet, the popup for a lost level is missing. Play on until it has appeared.
        for (var level = 65; level <= 120 && popups.Except(player.PopUpCounts.Keys).Any(); level += 5) player.PlayTo(level);
        Assert.Empty(popups.Except(player.PopUpCounts.Keys));
    }

    [Fact]
    public void First_gift_of_the_mission_pass_is_still_available_after_a_crash()
    {
        using var player = new SimulatedPlayer();
        for (var visit = 0; visit < 2; visit++)
        {
            player.Input.Wait(2);
            player.MissionPass.UpdateSeason();
            Assert.Empty(player.Ledger.Audit());
            player.Crash();
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Random_input_breaks_no_rule(int seed)
    {
        using var monkey = new Monkey(seed);
        Assert.Null(monkey.Play());
    }
}
