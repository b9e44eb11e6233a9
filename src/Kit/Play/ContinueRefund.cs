using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Coins with which the player has gone on in a game that is not kept when the window is closed. Who closes it before that game has
/// ended has them again at the next start.</summary>
/// <param name="key">Under which they are stored.</param>
public sealed class PaidChance(string key)
{
    readonly Stored<int> coins = new(key, 0, Fate.Progress);

    public void Add(int price) => coins.Value += price;

    /// <summary>The game has ended, or a new one begins.</summary>
    public void Forget() => coins.Value = 0;

    /// <summary>For the start of the program: as soon as all who count coins listen.</summary>
    public void GiveBack() => Game.Current.Scope.After(0, () =>
    {
        Stock.Coins.Change(coins.Value, "game closed");
        Forget();
    });
}
