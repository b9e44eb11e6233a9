using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Reports changes of the player's coins, boosters and timed rewards.</summary>
public sealed class StockChanges
{
    public static StockChanges I => Game.Current.Get(() => new StockChanges());

    public event Action<StockChange>? Reported;

    public void Report(StockChange change) => Reported?.Invoke(change);
}
