using System.Globalization;
using System.Text;

namespace Trillium.Engine;

/// <summary>How stored values lie in their file: a line each with the fate, the key and the text, tabs between.
/// The first line is the fingerprint of the rest.</summary>
static class StorageFormat
{
    /// <summary>In the order of the fates. Any other letter says that the fate is not known yet, as "i" and "f" in earlier files.</summary>
    const string Fates = "dpacb";
    const char Unknown = 't', Wiped = 'w';

    /// <summary>What is stored at this moment. It becomes text wherever there is time for it.</summary>
    public static StorageLine[] Lines(Dictionary<string, StoredText> values)
    {
        var (lines, count) = (new StorageLine[values.Count], 0);
        foreach (var (key, value) in values)
            lines[count++] = new(value.Fate is { } fate ? Fates[(int)fate] : value.IsWiped ? Wiped : Unknown, key, value.Text);
        return lines;
    }

    public static byte[] Compose(StorageLine[] lines)
    {
        var body = new StringBuilder();
        foreach (var (mark, key, text) in lines)
        {
            body.Append(mark).Append('\t');
            Escape(key, body);
            body.Append('\t');
            Escape(text, body);
            body.Append('\n');
        }
        var whole = body.ToString();
        return Encoding.UTF8.GetBytes($"{Fingerprint(whole)}\n{whole}");
    }

    public static Dictionary<string, StoredText> Parse(byte[] content)
    {
        var text = Encoding.UTF8.GetString(content);
        var split = text.IndexOf('\n');
        if (split < 0 || text[..split] != Fingerprint(text[(split + 1)..])) throw new InvalidDataException("it is damaged");
        var values = new Dictionary<string, StoredText>();
        foreach (var line in text[(split + 1)..].Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = line.Split('\t');
            var fate = Fates.IndexOf(parts[0][0]);
            values[Unescape(parts[1])] = new(Unescape(parts[2]), fate < 0 ? null : (Fate)fate) { IsWiped = parts[0][0] == Wiped };
        }
        return values;
    }

    /// <summary>By the FNV-1a method, which finds every damage and, unlike the system's, costs the start of the game no time.</summary>
    static string Fingerprint(string body)
    {
        var print = 0xcbf29ce484222325;
        foreach (var letter in body) print = (print ^ letter) * 0x100000001b3;
        return print.ToString("x16", CultureInfo.InvariantCulture);
    }

    /// <summary>Keeps lines and tabs apart from the format's own, and single halves of character pairs, which no encoding keeps.</summary>
    static void Escape(string text, StringBuilder escaped)
    {
        // So is nearly all that is stored, and it is written often.
        if (!text.AsSpan().ContainsAnyExceptInRange(' ', '~') && !text.Contains('\\'))
        {
            escaped.Append(text);
            return;
        }
        for (var i = 0; i < text.Length; i++)
        {
            if (char.IsSurrogatePair(text, i))
            {
                escaped.Append(text[i]).Append(text[++i]);
                continue;
            }
            if (text[i] is '\\' || char.IsControl(text[i]) || char.IsSurrogate(text[i])) escaped.Append($"\\{(int)text[i]:x4}");
            else escaped.Append(text[i]);
        }
    }

    static string Unescape(string text)
    {
        if (!text.Contains('\\')) return text;
        var plain = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] != '\\')
            {
                plain.Append(text[i]);
                continue;
            }
            plain.Append((char)int.Parse(text.AsSpan(i + 1, 4), NumberStyles.HexNumber, CultureInfo.InvariantCulture));
            i += 4;
        }
        return plain.ToString();
    }
}
