using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class RewardShowTests
{
    readonly Game game = new();
    readonly Hand hand;

    public RewardShowTests()
    {
        hand = new(game);
        game.Register(game.Lasting.Add(new StateManager()));
    }

    [Fact]
    public void What_gifts_fly_to_stands_out_until_they_are_there()
    {
        CoinCounter counter;
        var targets = new GiftTargets { Children = [counter = new()] };
        game.Root.Add(new Canvas { Children = [targets] });
        Stock.Coins.Change(80, "test");
        Rewards.Show(Reward.Coins(80));
        hand.Wait(0.5f);
        Assert.NotNull(targets.Layer);
        Assert.Equal(1000, counter.Number.Value);

        hand.Wait(4);
        Assert.Null(targets.Layer);
        Assert.Equal(1080, counter.Number.Value);
        Assert.False(StateManager.I.IsShielded);
    }
}
