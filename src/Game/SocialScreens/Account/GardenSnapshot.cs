using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>All that goes along with a player's account, as texts by key. Beside them stands how many copies each device had sent when this
/// garden was made of them: "copies phone" 5, "copies desk" 3. By these two gardens tell which one they have in common.</summary>
public sealed record Garden(Dictionary<string, string> Values)
{
    const string LevelKey = "level", CoinsKey = "diamond", CopiesKey = "copies ";

    /// <summary>Counted from 0, as it is stored.</summary>
    public int Level => Count(LevelKey);
    public int Coins => Count(CoinsKey);

    IEnumerable<string> Copies => Values.Keys.Where(key => key.StartsWith(CopiesKey, StringComparison.Ordinal));

    /// <summary>Nobody has looked at it yet: whoever does, writes down its coins.</summary>
    public bool IsNew => !Values.ContainsKey(CoinsKey);

    /// <summary>More than one has sent a copy.</summary>
    public bool IsOnSeveralDevices => Copies.Skip(1).Any();

    /// <summary>Nothing of it was damaged or lost on the way.</summary>
    public bool IsWhole { get; private init; }

    /// <summary>Differs as soon as any value does.</summary>
    public string Print => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(
        string.Join('\n', Values.OrderBy(value => value.Key, StringComparer.Ordinal).Select(value => $"{value.Key}\t{value.Value}")))));

    /// <summary>The copy in a document; null when there is none that has a level.</summary>
    /// <param name="version">The copy's name.</param>
    public static Garden? Read(Fields? copy, string version)
    {
        if (copy is null) return null;
        var values = new Dictionary<string, string>();
        foreach (var (key, value) in copy)
            if (value is string or long or int or double) values[key] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
        var garden = new Garden(values);
        return garden.Level > 0 ? garden with { IsWhole = version.EndsWith(garden.Print, StringComparison.Ordinal) } : null;
    }

    /// <summary>Under this key a garden has how many copies of a device it is built on. Whatever others make of a copy, that stays in it.</summary>
    static string KeyOfCopies(string device) => CopiesKey + device;

    public int CopiesOf(string device) => Count(KeyOfCopies(device));

    /// <summary>This garden as the next copy of a device.</summary>
    public Garden NextCopyOf(string device) =>
        new(new Dictionary<string, string>(Values) { [KeyOfCopies(device)] = $"{CopiesOf(device) + 1}" });

    /// <summary>Whether a player sees no difference.</summary>
    public bool LooksLike(Garden other) => Values.Keys.Union(other.Values.Keys).Except(Copies).Except(other.Copies)
        .All(key => Values.GetValueOrDefault(key) == other.Values.GetValueOrDefault(key));

    /// <summary>Notes on which copies this device's garden, which looks like this one, is built.</summary>
    public void KeepCopies()
    {
        foreach (var key in Copies) new Stored<int>(key, 0, Fate.Account).Value = Count(key);
    }

    /// <summary>Whether two gardens have this one in common: it is built on those copies on which both are, and on no other.</summary>
    public bool IsCommonTo(Garden one, Garden other) =>
        Copies.Union(one.Copies).Union(other.Copies).All(key => Count(key) == Math.Min(one.Count(key), other.Count(key)));

    /// <summary>This garden for an account that had another one until now: for the account's other devices it is what follows on that.</summary>
    public Garden After(Garden former)
    {
        var values = new Dictionary<string, string>(Values);
        foreach (var key in former.Copies)
            if (former.Count(key) > Count(key)) values[key] = former.Values[key];
        return new(values);
    }

    /// <summary>0 for what is no such number.</summary>
    int Count(string key) => int.TryParse(Values.GetValueOrDefault(key), NumberStyles.None, CultureInfo.InvariantCulture, out var count) ? count : 0;
}
