using System.Globalization;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using Trillium.Cloud;

namespace Trillium.SocialScreens;

/// <summary>All that goes along with a player's account, as texts by key.</summary>
public sealed record Garden(Dictionary<string, string> Values)
{
    const string LevelKey = "level", CoinsKey = "diamond";

    /// <summary>Counted from 0, as it is stored.</summary>
    public int Level => Count(LevelKey);
    public int Coins => Count(CoinsKey);

    /// <summary>Nothing of it was damaged or lost on the way: what it lacks was deleted.</summary>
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

    /// <summary>A name for a copy of this garden, another one each time. It tells whether the copy is whole.</summary>
    public string NextVersion() => $"{Guid.NewGuid():N}{Print}";

    /// <summary>This garden with what another copy of it says. What is missing or damaged there stays as it is.</summary>
    public Garden With(Garden copy)
    {
        if (copy.IsWhole) return copy;
        var values = new Dictionary<string, string>(Values);
        foreach (var (key, text) in copy.Values)
            if (!Values.TryGetValue(key, out var own) || IsSound(text, own)) values[key] = text;
        return new(values);
    }

    /// <summary>0 for what is no such number.</summary>
    int Count(string key) => int.TryParse(Values.GetValueOrDefault(key), NumberStyles.None, CultureInfo.InvariantCulture, out var count) ? count : 0;

    /// <summary>Whether a text is of the kind that this device knows under its key. Most numbers are counts, which know no more than an int.</summary>
    static bool IsSound(string text, string own) => own.Length == 0 || (Parse(own) is { } known
        ? Parse(text) is { } told && (told >= 0 || known < 0) && (told <= int.MaxValue || known > int.MaxValue)
        : own[0] is not ('{' or '[') || text.Length > 0 && text[0] == own[0] && text[^1] == own[^1]);

    static BigInteger? Parse(string? text) =>
        BigInteger.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : null;
}
