using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Sync;

/// <summary>Snapshot of the player's garden: all values that are saved with the account, as texts by key. They include counters for each device that
/// never decrease: the copies it has sent, from which the last common snapshot of two devices is found, and what it has earned and spent.</summary>
public sealed record GardenSnapshot(Dictionary<string, string> Values)
{
    const string LevelKey = "level", CoinsKey = "diamond", AdRemovalKey = "removeAd";
    const string CopyCountPrefix = "copies ", EarnedPrefix = "earned ", SpentPrefix = "spent ";

    /// <summary>The player's level, counted from 0.</summary>
    public int Level => GetCount(LevelKey);
    public int Coins => GetCount(CoinsKey);

    IEnumerable<string> CopyCountKeys => GetKeys(CopyCountPrefix);
    IEnumerable<string> CounterKeys => CopyCountKeys.Concat(GetKeys(EarnedPrefix)).Concat(GetKeys(SpentPrefix));

    /// <summary>Whether the progress is new: the first start of the game stores the number of coins.</summary>
    public bool IsNew => !Values.ContainsKey(CoinsKey);

    /// <summary>Whether both snapshots include copies of the same two devices. One device does not prove that they were the same before: in
    /// earlier versions of the game, it kept its ID when it began a new garden.</summary>
    public bool HasCommonDevices(GardenSnapshot other) => CopyCountKeys.Intersect(other.CopyCountKeys).Skip(1).Any();

    /// <summary>Whether this snapshot includes copies of a device that an earlier one does not know.</summary>
    public bool HasNewDevice(GardenSnapshot since) => CopyCountKeys.Except(since.CopyCountKeys).Any();

    /// <summary>Whether the snapshot was read from a player's document and matches the hash stored there.</summary>
    public bool IsIntact { get; private init; }

    /// <summary>Whether the copy counters can be trusted. Earlier versions of the game sent copies without raising them.</summary>
    bool IsCounted { get; init; }

    public string Hash => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(
        string.Join('\n', Values.OrderBy(value => value.Key, StringComparer.Ordinal).Select(value => $"{value.Key}\t{value.Value}")))));

    /// <summary>Reads the snapshot in a player's document. Returns null if there is none, or if its player is still at the first level.</summary>
    /// <param name="version">Version of the copy, which ends with its hash.</param>
    public static GardenSnapshot? Read(Fields? copy, string version)
    {
        if (copy is null) return null;
        var values = new Dictionary<string, string>();
        foreach (var (key, value) in copy)
            if (value is string or long or int or double) values[key] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
        var garden = new GardenSnapshot(values);
        var hash = garden.Hash;
        // Earlier versions of the game put another text before the hash.
        return garden.Level > 0 ? garden with { IsIntact = version.EndsWith(hash, StringComparison.Ordinal), IsCounted = version == hash } : null;
    }

    /// <summary>Returns the key under which a snapshot stores how many of a device's copies it includes.</summary>
    static string GetCopyCountKey(string deviceId) => CopyCountPrefix + deviceId;

    public int GetCopyCount(string deviceId) => GetCount(GetCopyCountKey(deviceId));

    /// <summary>Returns a copy of this snapshot for a device to send, with the device's number of copies increased by one.</summary>
    public GardenSnapshot CreateNextCopy(string deviceId) =>
        new(new Dictionary<string, string>(Values) { [GetCopyCountKey(deviceId)] = $"{GetCopyCount(deviceId) + 1}" });

    /// <summary>Returns a copy of this snapshot that also counts what a device has earned and spent since an earlier one.</summary>
    /// <param name="amountKeys">Keys of the amounts to count, such as coins.</param>
    public GardenSnapshot CountChanges(string deviceId, GardenSnapshot earlier, IEnumerable<string> amountKeys)
    {
        var garden = new GardenSnapshot(new Dictionary<string, string>(Values));
        foreach (var key in amountKeys) garden.CountChange(deviceId, key, GetCount(key) - earlier.GetCount(key));
        return garden;
    }

    /// <summary>Returns what this amount was before the changes that another snapshot does not include.</summary>
    public long GetCommonAmount(string key, GardenSnapshot other)
    {
        long SumMissing(string prefix) =>
            GetKeys($"{prefix}{key} ").Sum(counterKey => Math.Max(0L, GetCount(counterKey) - other.GetCount(counterKey)));
        return GetCount(key) - SumMissing(EarnedPrefix) + SumMissing(SpentPrefix);
    }

    /// <summary>Whether all values are equal, apart from the counters.</summary>
    public bool HasSameValues(GardenSnapshot other) => Values.Keys.Union(other.Values.Keys).Except(CounterKeys).Except(other.CounterKeys)
        .All(key => Values.GetValueOrDefault(key) == other.Values.GetValueOrDefault(key));

    /// <summary>Stores only the counters. Call this if this device already has all other values.</summary>
    public void StoreCounters()
    {
        foreach (var key in CounterKeys) new Stored<int>(key, 0, StorageScope.Account).Value = GetCount(key);
    }

    /// <summary>Whether this is the common base of two snapshots: it includes exactly the copies that both include.</summary>
    public bool IsCommonBaseOf(GardenSnapshot one, GardenSnapshot other) =>
        CopyCountKeys.Concat(one.CopyCountKeys).Concat(other.CopyCountKeys)
            .All(key => GetCount(key) == Math.Min(one.GetCount(key), other.GetCount(key)));

    /// <summary>Whether a garden can have developed from this snapshot: the counters never decrease.</summary>
    public bool CanPrecede(GardenSnapshot later) => CounterKeys.All(key => GetCount(key) <= later.GetCount(key));

    /// <summary>Whether a later snapshot already includes this one from the player's document, as after a restore from an older backup.</summary>
    public bool IsIncludedIn(GardenSnapshot later) => IsCounted && IsCommonBaseOf(this, later);

    /// <summary>Returns this snapshot with the higher counters, so that the account's other devices treat it as newer than
    /// <paramref name="previous"/>, and its amounts as changes that a device has made.</summary>
    /// <param name="amountKeys">Keys of the amounts, such as coins.</param>
    public GardenSnapshot AsSuccessorOf(GardenSnapshot previous, string deviceId, IEnumerable<string> amountKeys)
    {
        var successor = new GardenSnapshot(new Dictionary<string, string>(Values));
        foreach (var key in previous.CounterKeys)
            if (previous.GetCount(key) > GetCount(key)) successor.Values[key] = previous.Values[key];
        // Without all counted changes, both gardens must have the same amount.
        var empty = new GardenSnapshot([]);
        foreach (var key in amountKeys)
            successor.CountChange(deviceId, key, successor.GetCommonAmount(key, empty) - previous.GetCommonAmount(key, empty));
        return successor;
    }

    /// <summary>Returns a copy of this snapshot without ads if there were none in the other one: their removal was bought for good.</summary>
    public GardenSnapshot WithAdRemovalOf(GardenSnapshot other) => other.Values.GetValueOrDefault(AdRemovalKey) != "1" ? this
        : new(new Dictionary<string, string>(Values) { [AdRemovalKey] = "1" });

    void CountChange(string deviceId, string amountKey, long change)
    {
        if (change == 0) return;
        var counterKey = $"{(change > 0 ? EarnedPrefix : SpentPrefix)}{amountKey} {deviceId}";
        Values[counterKey] = $"{Math.Min(GetCount(counterKey) + Math.Abs(change), int.MaxValue)}";
    }

    IEnumerable<string> GetKeys(string prefix) => Values.Keys.Where(key => key.StartsWith(prefix, StringComparison.Ordinal));

    /// <summary>Returns the number stored under this key, or 0 if there is no valid one.</summary>
    int GetCount(string key) =>
        int.TryParse(Values.GetValueOrDefault(key), NumberStyles.None, CultureInfo.InvariantCulture, out var count) ? count : 0;
}
