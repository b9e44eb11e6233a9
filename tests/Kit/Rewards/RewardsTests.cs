using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class RewardsTests
{
    readonly Game game = new();

    [Fact]
    public void Routine_that_waits_for_a_claim_continues_even_if_the_claim_fails()
    {
        Action? runLater = null;
        Rewards.I.RunClaim = claim => runLater = claim;
        var routine = game.Scope.Run(Claim());
        game.Step(1);
        Assert.True(routine.IsRunning);
        runLater!();
        game.Step(1);
        Assert.False(routine.IsRunning);

        static IEnumerator<Wait> Claim()
        {
            yield return Rewards.Claim(() => throw new InvalidOperationException("broken on purpose"));
        }
    }

    [Fact]
    public void Counter_shows_the_coins_although_a_feature_fails()
    {
        Features.I.Add(new FailingFeature());
        var counter = game.Root.Add(new Canvas()).Add(new CoinCounter());
        game.Step(1);
        Assert.Equal(Stock.Coins.Count, counter.Number.Value);
    }

    sealed class FailingFeature : Feature
    {
        public override int CoinsToShow => throw new InvalidOperationException("broken on purpose");
    }
}
