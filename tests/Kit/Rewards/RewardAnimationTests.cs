using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class RewardAnimationTests
{
    readonly Game game = new();
    readonly InputSimulator input;

    public RewardAnimationTests()
    {
        input = new(game);
        game.Persistent.Add(new StateManager());
    }

    [Fact]
    public void Targets_of_flying_rewards_are_drawn_in_front_until_the_rewards_have_arrived()
    {
        CoinCounter counter;
        var targets = new RewardTargetCanvas { Children = [counter = new()] };
        game.Root.Add(new Canvas { Children = [targets] });
        Stock.Coins.Change(80, "test");
        Rewards.Show(Reward.Coins(80));
        input.Wait(0.5f);
        Assert.NotNull(targets.Layer);
        Assert.Equal(1000, counter.Number.Value);

        input.Wait(4);
        Assert.Null(targets.Layer);
        Assert.Equal(1080, counter.Number.Value);
        Assert.False(StateManager.I.IsInputBlocked);
    }

    [Fact]
    public void Targets_cannot_be_clicked_through_a_popup_that_opens_as_soon_as_the_rewards_have_arrived()
    {
        var targets = new RewardTargetCanvas { Children = [new CoinCounter()] };
        game.Root.Add(new Canvas { Children = [targets] });
        Rewards.Show(Reward.Coins(80));
        input.Wait();
        Assert.True(input.WaitUntil(() => !StateManager.I.IsInputBlocked));
        Assert.NotNull(targets.Layer);
        StateManager.I.Open(new EmptyPopUp());
        Assert.Null(targets.Layer);
    }

    [Fact]
    public void Game_can_restart_while_rewards_are_shown()
    {
        List<string> errors = [];
        using var capture = Log.Capture(errors.Add, LogLevel.Error);
        game.Root.Add(new Canvas { Children = [new RewardTargetCanvas { Children = [new CoinCounter()] }] });
        Rewards.Show(Reward.Coins(80));
        input.Wait(0.5f);
        game.ReplaceWith(() => new());
        input.Wait();
        Assert.Empty(errors);
    }

    sealed class EmptyPopUp : PopUp;
}
