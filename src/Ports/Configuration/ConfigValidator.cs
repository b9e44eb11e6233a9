using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using System.Text.RegularExpressions;

namespace Trillium.Ports;

/// <summary>Finds mistakes in settings that contain JSON, so that the log names the part to correct.</summary>
static partial class ConfigValidator
{
    /// <summary>Logs unknown and repeated properties of an object and of all objects in it.</summary>
    /// <param name="key">Name of the setting.</param>
    /// <param name="path">Where the setting contains the value, such as "checkpoints #2"; empty for the whole setting.</param>
    /// <exception cref="JsonException">The value cannot be read as this type.</exception>
    public static void Validate(string key, string path, JsonElement value, JsonTypeInfo type)
    {
        if (FindExpectedFormat(value, type) is { } format)
            throw new JsonException($"{(path.Length > 0 ? path : "it")} must be {format}, not {value.GetRawText()}");
        if (type.Kind == JsonTypeInfoKind.Enumerable)
        {
            var itemType = type.Options.GetTypeInfo(type.ElementType!);
            foreach (var (i, item) in value.EnumerateArray().Index()) Validate(key, $"{path} #{i + 1}", item, itemType);
        }
        if (type.Kind != JsonTypeInfoKind.Object || value.ValueKind == JsonValueKind.Null) return;
        // Computed properties cannot be set.
        var properties = type.Properties.Where(property => property.Set is not null || property.AssociatedParameter is not null).ToArray();
        var found = new HashSet<JsonPropertyInfo>();
        // Log a mistake once that is repeated in each item of a list.
        var pathWithoutNumbers = key + ItemNumber().Replace(path.Length > 0 ? $".{path}" : "", "");
        foreach (var (name, content) in value.EnumerateObject().Select(property => (property.Name, property.Value)))
        {
            if (Array.Find(properties, property => property.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) is not { } known)
            {
                ConfigLoader.WarnUnknownName(pathWithoutNumbers, name, properties.Select(GetDisplayName));
                continue;
            }
            if (!found.Add(known)) FirebaseRemoteConfigMgr.WarnRepeated(name, $"the setting {pathWithoutNumbers}");
            if (content.ValueKind != JsonValueKind.Null || !known.IsSetNullable)
                Validate(key, path.Length > 0 ? $"{path}.{name}" : name, content, type.Options.GetTypeInfo(known.PropertyType));
        }
        if (Array.Find(properties, property => property.IsRequired && !found.Contains(property)) is { } missing)
            throw new JsonException($"\"{GetDisplayName(missing)}\" is missing{(path.Length > 0 ? $" in {path}" : "")}");
    }

    static string GetDisplayName(JsonPropertyInfo property) => JsonNamingPolicy.CamelCase.ConvertName(property.Name);

    /// <summary>Returns how a value of this type is written; null if the given value can be read.</summary>
    static string? FindExpectedFormat(JsonElement value, JsonTypeInfo type)
    {
        var (kind, valueType) = (value.ValueKind, Nullable.GetUnderlyingType(type.Type) ?? type.Type);
        var (canRead, format) = type.Kind switch
        {
            JsonTypeInfoKind.Enumerable => (kind == JsonValueKind.Array, "a list in square brackets"),
            JsonTypeInfoKind.Object =>
                (kind == JsonValueKind.Object || (kind == JsonValueKind.Null && !valueType.IsValueType), "an object in braces"),
            _ when valueType == typeof(int) => (kind == JsonValueKind.Number && value.TryGetInt32(out _), "a whole number"),
            _ when valueType == typeof(float) => (kind == JsonValueKind.Number, "a number"),
            _ when valueType == typeof(bool) => (kind is JsonValueKind.True or JsonValueKind.False or JsonValueKind.Number, "true or false"),
            _ when valueType == typeof(string) => (kind is JsonValueKind.String or JsonValueKind.Null, "a text in quotation marks"),
            _ when valueType == typeof(DateTime) =>
                (kind == JsonValueKind.String && IsDateOrEmpty(value.GetString()!), $"a date such as {ConfigLoader.DateExamples}"),
            _ when valueType.IsEnum => (Enum.TryParse(valueType, value.ToString(), ignoreCase: true, out var parsed) && Enum.IsDefined(valueType, parsed),
                string.Join(" or ", Enum.GetNames(valueType)).ToLowerInvariant()),
            _ => (true, ""),
        };
        return canRead ? null : format;
    }

    static bool IsDateOrEmpty(string text) => text.Length == 0 || ConfigLoader.ConvertDateTime(text, default) != default;

    /// <summary>Number of an item in a list, as <see cref="Validate"/> writes it.</summary>
    [GeneratedRegex(" #[0-9]+")]
    private static partial Regex ItemNumber();
}
