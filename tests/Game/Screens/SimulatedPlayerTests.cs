using Trillium.App;
using Trillium.Engine;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class JourneyTests
{
    [Fact]
    public void After_sixty_levels_the_player_has_what_the_screens_said()
    {
        List<string> faults = [];
        using var listening = Log.Listen(faults.Add, LogLevel.Error);
        using var player = new SimulatedPlayer();
        player.PlayTo(60);

        Assert.Empty(faults);
        Assert.Empty(player.Ledger.Audit());
        // Seven packs came with four levels each, five with six, and the next has two behind it.
        Assert.Equal((12, 2), (NewPackController.GetTotalPackUnlocked(), NewPackController.GetLevelProgressUnlockPack()));
        string[] roads = ["StatePiggyBankAnimation", "StarMultiple", "NewPackProgress", "NewPack", "Clear", "TimeUp", "OpenChest"];
        // A lucky player needs a little longer to lose.
        for (var level = 65; level <= 120 && roads.Except(player.Met.Keys).Any(); level += 5) player.PlayTo(level);
        Assert.Empty(roads.Except(player.Met.Keys));
    }

    [Fact]
    public void Whoever_is_cut_off_as_soon_as_the_month_s_road_has_begun_knows_its_first_gift_afterwards()
    {
        using var player = new SimulatedPlayer();
        for (var visit = 0; visit < 2; visit++)
        {
            player.Hand.Wait(2);
            player.Road.TurnPage();
            Assert.Empty(player.Ledger.Audit());
            player.Die();
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void However_senselessly_one_taps_there_is_always_a_way_on(int seed)
    {
        List<string> faults = [];
        using var listening = Log.Listen(faults.Add, LogLevel.Error);
        using var folder = new TemporaryFolder();
        new Toddler(folder.Path, seed).Play(taps: 2000);
        // What is still being written would outlast its folder.
        Game.Current.Pause(true);
        Assert.Empty(faults);
    }
}
