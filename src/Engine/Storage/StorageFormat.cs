using System.Globalization;
using System.Text;

namespace Trillium.Engine;

/// <summary>The format of the save file: a checksum of the rest, then a line for each value with scope, key and text, separated by tabs.
/// The key of a followed value comes last, if there is one.</summary>
static class StorageFormat
{
    /// <summary>One letter for each <see cref="StorageScope"/>. Other letters mean that the scope is unknown.</summary>
    const string ScopeLetters = "dpacb";
    /// <summary>Letters for values whose scope is unknown. WipedScope also means that the progress has been deleted since the value was
    /// stored.</summary>
    const char UnknownScope = 't', WipedScope = 'w';

    /// <summary>Copies the values. <see cref="Serialize"/> can then run on another thread.</summary>
    public static StorageLine[] CreateLines(Dictionary<string, StoredText> values)
    {
        var (lines, count) = (new StorageLine[values.Count], 0);
        foreach (var (key, value) in values)
        {
            var scopeLetter = value.Rule is { } rule ? ScopeLetters[(int)rule.Scope] : value.IsWiped ? WipedScope : UnknownScope;
            lines[count++] = new(scopeLetter, key, value.Text, value.Rule?.FollowedKey);
        }
        return lines;
    }

    public static byte[] Serialize(StorageLine[] lines)
    {
        var body = new StringBuilder();
        foreach (var (scopeLetter, key, text, followedKey) in lines)
        {
            body.Append(scopeLetter).Append('\t');
            Escape(key, body);
            body.Append('\t');
            Escape(text, body);
            if (followedKey is not null) Escape(followedKey, body.Append('\t'));
            body.Append('\n');
        }
        var content = body.ToString();
        return Encoding.UTF8.GetBytes($"{ComputeChecksum(content)}\n{content}");
    }

    public static Dictionary<string, StoredText> Parse(byte[] content)
    {
        var text = Encoding.UTF8.GetString(content);
        var firstLineEnd = text.IndexOf('\n');
        if (firstLineEnd < 0 || text[..firstLineEnd] != ComputeChecksum(text[(firstLineEnd + 1)..])) throw new InvalidDataException("it is damaged");
        var values = new Dictionary<string, StoredText>();
        foreach (var line in text[(firstLineEnd + 1)..].Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = line.Split('\t');
            var scope = ScopeLetters.IndexOf(parts[0][0]);
            values[Unescape(parts[1])] = new(Unescape(parts[2]), scope < 0 ? null : new((StorageScope)scope, parts.Length > 3 ? Unescape(parts[3]) : null))
            {
                IsWiped = parts[0][0] == WipedScope,
            };
        }
        return values;
    }

    /// <summary>FNV-1a hash of the UTF-16 code units. The hashes of .NET would slow down the start of the game.</summary>
    static string ComputeChecksum(string body)
    {
        var hash = 0xcbf29ce484222325;
        foreach (var character in body) hash = (hash ^ character) * 0x100000001b3;
        return hash.ToString("x16", CultureInfo.InvariantCulture);
    }

    /// <summary>Escapes backslashes, control characters such as the separators, and unpaired surrogates, which UTF-8 cannot encode.</summary>
    static void Escape(string text, StringBuilder escaped)
    {
        // Fast path: nearly all values are printable ASCII without a backslash.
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
