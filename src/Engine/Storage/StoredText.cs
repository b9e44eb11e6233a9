using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Trillium.Engine;

/// <summary>A stored value as text, parsed on first use. Not generic, so that it is compiled only once.</summary>
sealed class StoredText(string text, StorageRule? rule)
{
    object? value;
    Type? invalidType;

    public string Text { get; } = text;

    /// <summary>Null if the file does not contain the scope and the value has not been used since the start.</summary>
    public StorageRule? Rule { get; set; } = rule;

    /// <summary>Whether the progress was deleted while the scope was unknown. Once the scope is known, the value is deleted unless it belongs to the
    /// device.</summary>
    public bool IsWiped { get; set; }

    public static StoredText Create(object value, Type type, StorageRule rule, JsonSerializerContext? json) =>
        new(Serialize(value, type, json), rule) { value = value };

    /// <summary>Returns null if the text is not valid for this type.</summary>
    public object? Read(string key, Type type, JsonSerializerContext? json)
    {
        if (type.IsInstanceOfType(value)) return value;
        if (invalidType == type) return null;
        try
        {
            return value = Parse(Text, type, json);
        }
        catch (Exception error)
        {
            // Catches all exceptions: constructors may throw any to reject a value.
            invalidType = type;
            Log.Warn($"The stored \"{key}\" is invalid: {error.Message}");
            return null;
        }
    }

    /// <summary>Lets the next use parse the text again.</summary>
    public void ForgetValue() => value = null;

    static string Serialize(object value, Type type, JsonSerializerContext? json) => value switch
    {
        string text => text,
        bool flag => flag ? "1" : "0",
        // This number includes whether the time is local or UTC.
        DateTime date => date.ToBinary().ToString(CultureInfo.InvariantCulture),
        IConvertible number and not Enum => number.ToString(CultureInfo.InvariantCulture),
        _ => JsonSerializer.Serialize(value, type, json!),
    };

    static object Parse(string text, Type type, JsonSerializerContext? json)
    {
        if (type == typeof(bool)) return text is "0" or "1" ? text == "1" : throw new FormatException("it is neither 0 nor 1");
        if (type == typeof(DateTime)) return DateTime.FromBinary(long.Parse(text, CultureInfo.InvariantCulture));
        if (type.IsAssignableTo(typeof(IConvertible)) && !type.IsEnum) return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        return JsonSerializer.Deserialize(text, type, json!) ?? throw new FormatException("it is empty");
    }
}
