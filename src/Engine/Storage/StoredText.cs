using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Trillium.Engine;

/// <summary>A stored value as the file has it, read when it is first asked for. It is not generic, for what is compiled for each type anew
/// costs the start of the game time.</summary>
sealed class StoredText(string text, Fate? fate)
{
    object? value;
    Type? unreadableAs;

    public string Text { get; } = text;

    /// <summary>Null where the file does not tell it, until its declaration is met.</summary>
    public Fate? Fate { get; set; } = fate;

    /// <summary>The progress was wiped while the fate was not known.</summary>
    public bool IsWiped { get; set; }

    public static StoredText Of(object value, Type type, Fate fate, JsonSerializerContext? json) =>
        new(Write(value, type, json), fate) { value = value };

    /// <summary>Null for a text that is none of this type.</summary>
    public object? Read(string key, Type type, JsonSerializerContext? json)
    {
        if (type.IsInstanceOfType(value)) return value;
        if (unreadableAs == type) return null;
        try
        {
            return value = Parse(Text, type, json);
        }
        catch (Exception error)
        {
            // Also what the type itself has to say against it.
            unreadableAs = type;
            Log.Warn($"The stored \"{key}\" makes no sense: {error.Message}");
            return null;
        }
    }

    static string Write(object value, Type type, JsonSerializerContext? json) => value switch
    {
        string text => text,
        bool flag => flag ? "1" : "0",
        // Tells also whether it is local or universal.
        DateTime date => date.ToBinary().ToString(CultureInfo.InvariantCulture),
        IConvertible number and not Enum => number.ToString(CultureInfo.InvariantCulture),
        _ => JsonSerializer.Serialize(value, type, json!),
    };

    static object Parse(string text, Type type, JsonSerializerContext? json)
    {
        if (type == typeof(bool)) return text is "0" or "1" ? text == "1" : throw new FormatException("it is no flag");
        if (type == typeof(DateTime)) return DateTime.FromBinary(long.Parse(text, CultureInfo.InvariantCulture));
        if (type.IsAssignableTo(typeof(IConvertible)) && !type.IsEnum) return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        return JsonSerializer.Deserialize(text, type, json!) ?? throw new FormatException("it is empty");
    }
}
