using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A number of things that the player owns: coins, or one kind of booster.</summary>
/// <param name="name">Name of the item in <see cref="StockChanges"/>.</param>
/// <param name="initialCount">How many a new player has. If that is not 0, also create a reward with <see cref="RewardKind.FromStock"/>: two devices
/// of a player would otherwise add up what each began with.</param>
public sealed class Stock(string name, string key, int initialCount)
{
    public static readonly Stock Coins = new("coins", "diamond", initialCount: 1000);

    readonly Stored<int> count = new(key, initialCount, StorageScope.Count);

    public string Name => name;

    /// <summary>Key under which the number is stored.</summary>
    public string Key => key;

    public int InitialCount => initialCount;

    public int Count => count.Value;

    /// <summary>Adds a positive or negative amount. The number can become negative.</summary>
    public void Change(int amount, string reason)
    {
        if (amount == 0) return;
        count.Value = (int)Math.Clamp((long)Count + amount, int.MinValue, int.MaxValue);
        StockChanges.I.Report(new(name, amount, reason));
    }

    /// <summary>Stores the initial number if no number is stored yet, so that copies of the player's progress contain it.</summary>
    public void EnsureStored()
    {
        if (!count.Exists) count.Value = initialCount;
    }

    /// <summary>Sets the number, for gallery pictures, tests, tools and the developer panel.</summary>
    public void Set(int count) => Change(count - Count, "set");

    /// <summary>Takes this amount. Returns false and takes nothing if the player has less.</summary>
    public bool TryTake(int amount, string reason)
    {
        if (amount < 0 || Count < amount) return false;
        Change(-amount, reason);
        return true;
    }
}
