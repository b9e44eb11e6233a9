using System.Globalization;
using System.Text;

namespace Trillium.Engine;

/// <summary>Small values by key that outlive the run. Kept in memory and written a moment after a change, on pause and on exit:
/// always all of them, so that what changes in one step is kept or lost together. Without a file they last as long as the game.</summary>
public sealed class Preferences
{
    /// <summary>So short that nobody does two things in it.</summary>
    const float WriteDelay = 0.1f;

    readonly Dictionary<string, object> values;
    readonly SafeFile? file;
    readonly Game game = Game.Current;
    Task writing = Task.CompletedTask;
    volatile bool isChanged;
    bool isWriteDue;

    public Preferences(SafeFile? file = null)
    {
        this.file = file;
        values = file?.Read(Parse) ?? [];
        game.Paused += isAside =>
        {
            if (isAside) Save();
        };
    }

    public static Preferences I => Game.Current.Get(() => new Preferences());

    /// <summary>The stored value; the other one when there is none, or one of another kind.</summary>
    public int Get(string key, int otherwise) => values.TryGetValue(key, out var value) && value is int number ? number : otherwise;
    public float Get(string key, float otherwise) => values.TryGetValue(key, out var value) && value is float number ? number : otherwise;
    public string Get(string key, string otherwise) => values.TryGetValue(key, out var value) && value is string text ? text : otherwise;

    public void Set(string key, int value) => Store(key, value);
    public void Set(string key, float value) => Store(key, value);
    public void Set(string key, string value) => Store(key, value);

    /// <summary>Adds one to a counter and answers how far it is now.</summary>
    public int Count(string key)
    {
        var count = Get(key, 0) + 1;
        Set(key, count);
        return count;
    }

    public bool Has(string key) => values.ContainsKey(key);

    public void Delete(string key)
    {
        if (values.Remove(key)) Changed();
    }

    /// <summary>Writes to disk now, if anything changed.</summary>
    public void Save()
    {
        writing.Wait();
        if (isChanged && file is not null) Write(Snapshot());
    }

    void Store(string key, object value)
    {
        if (values.TryGetValue(key, out var old) && old.Equals(value)) return;
        values[key] = value;
        Changed();
    }

    void Changed()
    {
        isChanged = true;
        if (isWriteDue || file is null) return;
        isWriteDue = true;
        game.Scope.AfterReal(WriteDelay, () =>
        {
            isWriteDue = false;
            if (!isChanged) return;
            // The disk may take its time; the frame does not wait for it.
            var content = Snapshot();
            writing = writing.ContinueWith(_ => Write(content), TaskScheduler.Default);
        });
    }

    byte[] Snapshot()
    {
        isChanged = false;
        return Compose(values);
    }

    void Write(byte[] content)
    {
        try
        {
            file!.Write(content);
        }
        catch (Exception error)
        {
            isChanged = true;
            Log.Error($"The preferences could not be written: {error.Message}");
        }
    }

    /// <summary>A line a value: its kind, the key and the value, tabs between. The first line is the fingerprint of the rest.</summary>
    static byte[] Compose(Dictionary<string, object> values)
    {
        var lines = new StringBuilder();
        foreach (var (key, value) in values)
        {
            var (kind, text) = value switch
            {
                int number => ('i', number.ToString(CultureInfo.InvariantCulture)),
                float number => ('f', number.ToString("R", CultureInfo.InvariantCulture)),
                _ => ('t', Escape((string)value)),
            };
            lines.Append(kind).Append('\t').Append(Escape(key)).Append('\t').Append(text).Append('\n');
        }
        var body = lines.ToString();
        return Encoding.UTF8.GetBytes($"{Fingerprint(body)}\n{body}");
    }

    static Dictionary<string, object>? Parse(byte[] content)
    {
        var text = Encoding.UTF8.GetString(content);
        var split = text.IndexOf('\n');
        if (split < 0 || text[..split] != Fingerprint(text[(split + 1)..])) throw new InvalidDataException("it is damaged");
        var values = new Dictionary<string, object>();
        foreach (var line in text[(split + 1)..].Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = line.Split('\t');
            values[Unescape(parts[1])] = parts[0] switch
            {
                "i" => int.Parse(parts[2], CultureInfo.InvariantCulture),
                "f" => float.Parse(parts[2], CultureInfo.InvariantCulture),
                _ => Unescape(parts[2]),
            };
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
    static string Escape(string text)
    {
        var escaped = new StringBuilder(text.Length);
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
        return escaped.ToString();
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
