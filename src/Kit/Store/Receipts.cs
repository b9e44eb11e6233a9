using System.Globalization;
using System.Numerics;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The purchases of the player's account, the latest last. Each tells what it has changed, so that it can be given once more where
/// the player goes on with another copy of their progress.</summary>
public sealed record Receipts(Receipt[]? All)
{
    const string Key = "receipts";
    const int Most = 40;

    static readonly Stored<Receipts> stored = new(Key, new([]), Fate.Account, KitJson.Default);

    /// <summary>Does what a purchase brings, and writes down what that changes.</summary>
    public static void Write(Action give)
    {
        var counts = new Dictionary<string, int>();
        var before = Storage.I.AccountValues;
        Bookings.I.Booked += Count;
        try
        {
            give();
        }
        finally
        {
            Bookings.I.Booked -= Count;
        }
        var marks = Storage.I.AccountValues.Where(value => !counts.ContainsKey(value.Key) && before.GetValueOrDefault(value.Key) != value.Value);
        var receipt = new Receipt(Guid.NewGuid().ToString("N"), counts, marks.ToDictionary());
        stored.Value = new([.. (stored.Value.All ?? []).TakeLast(Most - 1), receipt]);

        void Count(Booking booking)
        {
            if (booking.Key is { } key) counts[key] = counts.GetValueOrDefault(key) + booking.Change;
        }
    }

    /// <summary>Gives the purchases of one copy of an account to another copy; answers whether that lacked any.</summary>
    public static bool Hand(IReadOnlyDictionary<string, string> from, Dictionary<string, string> to)
    {
        var (others, own) = (Read(from), Read(to));
        // What stands before the last one that both know was given long ago: a full list has only dropped it.
        var lastKnown = Array.FindLastIndex(others, receipt => own.Any(known => known.Id == receipt.Id));
        var missing = lastKnown < 0 && own.Length == Most ? [] : others[(lastKnown + 1)..];
        foreach (var receipt in missing)
        {
            foreach (var (key, amount) in receipt.Counts) to[key] = Text(Number(to, key) + amount);
            // What was unlocked stays so, and what runs for a while runs to its later end.
            foreach (var (key, mark) in receipt.Marks)
                if (BigInteger.TryParse(mark, out var reached) && reached > Number(to, key)) to[key] = mark;
        }
        if (missing.Length > 0) to[Key] = JsonSerializer.Serialize(new([.. own.Concat(missing).TakeLast(Most)]), KitJson.Default.Receipts);
        return missing.Length > 0;
    }

    static BigInteger Number(IReadOnlyDictionary<string, string> values, string key) =>
        BigInteger.TryParse(values.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var number) ? number : 0;

    static string Text(BigInteger number) => number.ToString(CultureInfo.InvariantCulture);

    static Receipt[] Read(IReadOnlyDictionary<string, string> values)
    {
        try
        {
            return values.GetValueOrDefault(Key) is { } text ? JsonSerializer.Deserialize(text, KitJson.Default.Receipts)?.All ?? [] : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }
}
