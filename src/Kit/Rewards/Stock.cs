using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Something of which the player has a number: coins, each kind of booster. Every change is booked with its reason.</summary>
/// <param name="name">What the bookings call it.</param>
/// <param name="first">How many a new player has.</param>
public sealed class Stock(string name, string key, int first)
{
    public static readonly Stock Coins = new("coins", "diamond", first: 1000);

    readonly Stored<int> count = new(key, first, Fate.Count);

    public string Name => name;

    /// <summary>Under which its number is stored.</summary>
    public string Key => key;

    public int Count => count.Value;

    /// <summary>Gives some, or takes them when the number is negative, and does not ask whether there are that many:
    /// <see cref="TryTake"/> does.</summary>
    public void Change(int amount, string reason)
    {
        if (amount == 0) return;
        count.Value = (int)Math.Clamp((long)Count + amount, int.MinValue, int.MaxValue);
        Bookings.I.Book(new(name, amount, reason));
    }

    /// <summary>Writes down also what a new player has, so that it is found in a copy of the progress.</summary>
    public void Keep()
    {
        if (!count.Exists) count.Value = first;
    }

    /// <summary>Sets the number: for pictures, tests and the developer's panel.</summary>
    public void Set(int count) => Change(count - Count, "set");

    /// <summary>Takes this many if the player has them; answers whether they were taken.</summary>
    public bool TryTake(int amount, string reason)
    {
        if (amount < 0 || Count < amount) return false;
        Change(-amount, reason);
        return true;
    }
}
