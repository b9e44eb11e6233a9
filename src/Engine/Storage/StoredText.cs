using System.Globalization;
using System.Text.Json;

namespace Trillium.Engine;

/// <summary>A stored value as the file has it, read when it is first asked for.</summary>
sealed class StoredText(string text, Fate? fate)
{
    static readonly JsonSerializerOptions format = new() { IncludeFields = true };

    object? value;
    Type? unreadableAs;

    public string Text { get; } = text;

    /// <summary>Null for a value of an older file, until its declaration is met.</summary>
    public Fate? Fate { get; set; } = fate;

    /// <summary>The progress was wiped while the fate was not known.</summary>
    public bool IsWiped { get; set; }

    public static StoredText Of<T>(T value, Fate fate) where T : notnull => new(Write(value), fate) { value = value };

    /// <summary>False for a text that is none of this type.</summary>
    public bool TryRead<T>(string key, out T result) where T : notnull
    {
        if (value is T known)
        {
            result = known;
            return true;
        }
        result = default!;
        if (unreadableAs == typeof(T)) return false;
        try
        {
            result = Parse<T>(Text);
            value = result;
            return true;
        }
        catch (Exception error)
        {
            // Also what the type itself has to say against it.
            unreadableAs = typeof(T);
            Log.Warn($"The stored \"{key}\" makes no sense: {error.Message}");
            return false;
        }
    }

    static string Write<T>(T value) where T : notnull => value switch
    {
        string text => text,
        bool flag => flag ? "1" : "0",
        DateTime date => StoredDate.Write(date),
        IConvertible and not Enum => ((IConvertible)value).ToString(CultureInfo.InvariantCulture),
        _ => JsonSerializer.Serialize(value, format),
    };

    static T Parse<T>(string text) where T : notnull
    {
        if (typeof(T) == typeof(bool)) return (T)(object)(text is "0" or "1" ? text == "1" : throw new FormatException("it is no flag"));
        if (typeof(T) == typeof(DateTime)) return (T)(object)(StoredDate.Read(text) ?? throw new FormatException("it is no date"));
        if (typeof(T).IsAssignableTo(typeof(IConvertible)) && !typeof(T).IsEnum)
            return (T)Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture);
        return JsonSerializer.Deserialize<T>(text, format) ?? throw new JsonException("it is empty");
    }
}
