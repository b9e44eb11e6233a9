using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>Snapshot of all values that are saved with a player's account, as texts by key. Also contains the number of copies that each device had
/// sent before, such as "copies phone" 5 and "copies desk" 3. These numbers identify the last common snapshot of two others.</summary>
public sealed record GardenSnapshot(Dictionary<string, string> Values)
{
    const string LevelKey = "level", CoinsKey = "diamond", CopiesKey = "copies ";

    /// <summary>Counted from 0.</summary>
    public int Level => GetCount(LevelKey);
    public int Coins => GetCount(CoinsKey);

    IEnumerable<string> CopyCountKeys => Values.Keys.Where(key => key.StartsWith(CopiesKey, StringComparison.Ordinal));

    /// <summary>Whether the game has not been played yet: it stores the coins as soon as they are first read.</summary>
    public bool IsNew => !Values.ContainsKey(CoinsKey);

    /// <summary>Whether more than one device has sent a copy.</summary>
    public bool IsOnSeveralDevices => CopyCountKeys.Skip(1).Any();

    /// <summary>Whether the values match the hash in the document.</summary>
    public bool IsIntact { get; private init; }

    /// <summary>Hash of all values.</summary>
    public string Hash => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(
        string.Join('\n', Values.OrderBy(value => value.Key, StringComparer.Ordinal).Select(value => $"{value.Key}\t{value.Value}")))));

    /// <summary>Reads the copy in a document. Returns null if there is none, or none with a level.</summary>
    /// <param name="version">Ends with the hash of the copy.</param>
    public static GardenSnapshot? Read(Fields? copy, string version)
    {
        if (copy is null) return null;
        var values = new Dictionary<string, string>();
        foreach (var (key, value) in copy)
            if (value is string or long or int or double) values[key] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
        var garden = new GardenSnapshot(values);
        return garden.Level > 0 ? garden with { IsIntact = version.EndsWith(garden.Hash, StringComparison.Ordinal) } : null;
    }

    /// <summary>Key for the number of a device's copies that this snapshot includes. Merging keeps these numbers.</summary>
    static string GetCopyCountKey(string device) => CopiesKey + device;

    public int GetCopyCount(string device) => GetCount(GetCopyCountKey(device));

    /// <summary>Returns this snapshot as the next copy sent by a device.</summary>
    public GardenSnapshot CreateNextCopy(string device) =>
        new(new Dictionary<string, string>(Values) { [GetCopyCountKey(device)] = $"{GetCopyCount(device) + 1}" });

    /// <summary>Whether all values are equal, apart from the numbers of copies.</summary>
    public bool HasSameValues(GardenSnapshot other) => Values.Keys.Union(other.Values.Keys).Except(CopyCountKeys).Except(other.CopyCountKeys)
        .All(key => Values.GetValueOrDefault(key) == other.Values.GetValueOrDefault(key));

    /// <summary>Stores the numbers of copies on this device, which has the other values already.</summary>
    public void StoreCopyCounts()
    {
        foreach (var key in CopyCountKeys) new Stored<int>(key, 0, StorageScope.Account).Value = GetCount(key);
    }

    /// <summary>Whether this is the common base of two snapshots: it includes exactly the copies that both include.</summary>
    public bool IsCommonBaseOf(GardenSnapshot one, GardenSnapshot other) =>
        CopyCountKeys.Union(one.CopyCountKeys).Union(other.CopyCountKeys)
            .All(key => GetCount(key) == Math.Min(one.GetCount(key), other.GetCount(key)));

    /// <summary>Returns this snapshot as the successor of an account's previous one, so that the account's other devices replace theirs.</summary>
    public GardenSnapshot AsSuccessorOf(GardenSnapshot previous)
    {
        var values = new Dictionary<string, string>(Values);
        foreach (var key in previous.CopyCountKeys)
            if (previous.GetCount(key) > GetCount(key)) values[key] = previous.Values[key];
        return new(values);
    }

    /// <summary>Returns 0 if there is no valid number.</summary>
    int GetCount(string key) =>
        int.TryParse(Values.GetValueOrDefault(key), NumberStyles.None, CultureInfo.InvariantCulture, out var count) ? count : 0;
}
