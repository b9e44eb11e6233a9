using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

public sealed class CoinCounter() : Counter("kit/coin")
{
    Routine? coinFlight;

    /// <summary>The player's coins without those that will be shown later.</summary>
    static int VisibleCoins =>
        Math.Max(0, Stock.Coins.Count - Rewards.I.PendingCoins - Features.I.CoinsToShow);

    public void Refresh()
    {
        if (coinFlight is not { IsRunning: true }) Number.Value = VisibleCoins;
    }

    /// <summary>Shows earned coins flying in from a point on the canvas. Input is blocked until they have arrived.</summary>
    public Routine FlyIn(int coins, Vector2 from) => coinFlight = Run(Fly(coins, from));

    /// <summary>Counts down after coins were spent. Input is blocked meanwhile.</summary>
    public IEnumerator<Wait> CountDown()
    {
        using var shield = StateManager.I.EnableShield();
        Number.CountTo(VisibleCoins);
        yield return Wait.RealSeconds(0.4f);
    }

    protected override void OnStart() => Refresh();

    IEnumerator<Wait> Fly(int coins, Vector2 from)
    {
        Number.Value = VisibleCoins - coins;
        using var shield = StateManager.I.EnableShield();
        yield return Wait.RealSeconds(0.1f);
        FlyingIcons.Burst("kit/coin", coins, from, Icon);
        yield return Wait.RealSeconds(0.7f);
        Sounds.I.Play("Coin Fountain");
        Number.CountTo(VisibleCoins);
        yield return Wait.RealSeconds(0.3f);
    }
}
