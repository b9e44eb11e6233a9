using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The player's coins. Whatever changes them is booked before; here it is only seen.</summary>
public sealed class CoinCounter() : Counter("kit/coin")
{
    Routine? fountain;

    public void Refresh()
    {
        if (fountain is not { IsRunning: true }) Number.Value = Stock.Coins.Count - Rewards.I.CoinsUnderWay;
    }

    /// <summary>Coins that were just earned fly in from a point of the canvas. Until they are there, nothing can be tapped.</summary>
    public Routine Pour(int coins, Vector2 from) => fountain = Run(Fly(coins, from));

    /// <summary>Counts off what was just spent. Until that is done, nothing can be tapped.</summary>
    public IEnumerator<Wait> CountDown()
    {
        using var shield = StateManager.I.EnableShield();
        Number.CountTo(Stock.Coins.Count);
        yield return Wait.RealSeconds(0.4f);
    }

    protected override void OnStart() => Refresh();

    IEnumerator<Wait> Fly(int coins, Vector2 from)
    {
        Number.Value = Stock.Coins.Count - coins;
        using var shield = StateManager.I.EnableShield();
        yield return Wait.RealSeconds(0.1f);
        FlyingIcons.Burst("kit/coin", coins, from, Icon);
        yield return Wait.RealSeconds(0.7f);
        Sounds.I.Play("Coin Fountain");
        Number.CountTo(Stock.Coins.Count);
        yield return Wait.RealSeconds(0.3f);
    }
}
