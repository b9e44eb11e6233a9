using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Parses settings that contain JSON.</summary>
public static class ConfigLoader
{
    static readonly string[] dateFormats = ["yyyy-MM-dd", "yyyy-MM-dd HH:mm:ss"];

    public static readonly JsonDocumentOptions LenientOptions = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    static readonly JsonSerializerOptions defaultOptions = new()
    {
        PropertyNameCaseInsensitive = true,
        RespectNullableAnnotations = true,
        AllowTrailingCommas = LenientOptions.AllowTrailingCommas,
        ReadCommentHandling = LenientOptions.CommentHandling,
        Converters = { new DateConverter(), new FlagConverter() },
    };

    static readonly ConcurrentDictionary<JsonSerializerContext, JsonSerializerOptions> optionsByContext = [];

    public static DateTime ConvertDateTime(string? text, DateTime fallback) =>
        DateTime.TryParseExact(text, dateFormats, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : fallback;

    /// <summary>Parses JSON from the settings or a web service. Returns the fallback if it is empty or invalid.</summary>
    /// <param name="key">Name of the setting, or of the one with the address of the web service.</param>
    public static T Load<T>(string json, string key, T fallback, Func<JsonNode, T> parse)
    {
        if (string.IsNullOrWhiteSpace(json)) return fallback;
        try
        {
            return JsonNode.Parse(json, documentOptions: LenientOptions) is { } node ? parse(node) : fallback;
        }
        catch (Exception error)
        {
            FirebaseRemoteConfigMgr.WarnIgnored(key, error.Message);
            return fallback;
        }
    }

    /// <summary>Parses a boolean; null if there is no value. Accepts numbers, too: 0 is false.</summary>
    public static bool? ParseFlag(JsonNode? value) => value switch
    {
        null => null,
        JsonValue number when number.TryGetValue(out double parsed) => parsed != 0,
        _ => (bool)value,
    };

    /// <summary>Parses all values of a setting, those that override others first. Skips invalid ones.</summary>
    /// <param name="key">Name of the setting.</param>
    /// <param name="jsonContext">Serializer context that contains <typeparamref name="T"/>.</param>
    public static IEnumerable<T> ReadAll<T>(string key, JsonSerializerContext jsonContext) where T : class =>
        (Game.Current.Find<IRemoteConfiguration>()?.GetAll(key) ?? []).Select(text => Parse<T>(text, key, jsonContext)).OfType<T>();

    /// <summary>Returns null if the setting is empty or invalid.</summary>
    public static T? Parse<T>(string? text, string key, JsonSerializerContext jsonContext) where T : class
    {
        if (string.IsNullOrEmpty(text)) return null;
        var type = optionsByContext.GetOrAdd(jsonContext, context => new(defaultOptions) { TypeInfoResolver = context }).GetTypeInfo(typeof(T));
        try
        {
            using var document = JsonDocument.Parse(text, LenientOptions);
            CheckProperties(key, document.RootElement, type);
            return document.Deserialize((JsonTypeInfo<T>)type);
        }
        catch (Exception error) when (error is JsonException or ArgumentException or NotSupportedException)
        {
            FirebaseRemoteConfigMgr.WarnIgnored(key, GetReason(error));
            return null;
        }
    }

    /// <summary>Logs the properties of a setting that the game does not know, such as misspelt ones.</summary>
    /// <param name="path">Name of the setting, and of the property in it that contains <paramref name="value"/>.</param>
    public static void WarnUnknown(string path, JsonNode value, params string[] knownNames)
    {
        foreach (var (name, _) in value.AsObject())
            if (!knownNames.Contains(name)) LogUnknown(path, name, knownNames);
    }

    static void LogUnknown(string path, string name, IEnumerable<string> knownNames) =>
        FirebaseRemoteConfigMgr.WarnOnce($"Ignored \"{name}\" in the setting {path}: it can contain {string.Join(", ", knownNames)}.");

    /// <summary>Logs unknown properties of an object and of all objects in it.</summary>
    /// <exception cref="JsonException">A required property is missing, or a text is none of the possible ones.</exception>
    static void CheckProperties(string path, JsonElement value, JsonTypeInfo type)
    {
        if (type.Kind == JsonTypeInfoKind.Enumerable && value.ValueKind == JsonValueKind.Array)
            foreach (var item in value.EnumerateArray()) CheckProperties(path, item, type.Options.GetTypeInfo(type.ElementType!));
        if (type.Kind != JsonTypeInfoKind.Object || value.ValueKind != JsonValueKind.Object) return;
        // Computed properties cannot be set.
        var properties = type.Properties.Where(property => property.Set is not null || property.AssociatedParameter is not null).ToArray();
        var missing = properties.Where(property => property.IsRequired).ToList();
        foreach (var (name, content) in value.EnumerateObject().Select(property => (property.Name, property.Value)))
        {
            if (Array.Find(properties, property => property.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } known)
            {
                missing.Remove(known);
                if (known.PropertyType.IsEnum && content.ValueKind == JsonValueKind.String
                    && !Enum.TryParse(known.PropertyType, content.GetString(), ignoreCase: true, out _))
                    throw new JsonException(
                        $"in {path}, {name} must be {string.Join(" or ", Enum.GetNames(known.PropertyType)).ToLowerInvariant()}, not {content}");
                CheckProperties($"{path}.{name}", content, type.Options.GetTypeInfo(known.PropertyType));
            }
            else LogUnknown(path, name, properties.Select(property => JsonNamingPolicy.CamelCase.ConvertName(property.Name)));
        }
        if (missing.Count > 0) throw new JsonException($"\"{JsonNamingPolicy.CamelCase.ConvertName(missing[0].Name)}\" is missing in {path}");
    }

    /// <summary>Returns the message without positions in the text, which the game has reformatted.</summary>
    static string GetReason(Exception error)
    {
        var reason = error.Message.Split(" Path: ")[0];
        return error is JsonException { Path: { Length: > 2 } path } ? $"{path[2..]}: {reason}" : reason;
    }

    /// <summary>Reads dates in settings; an empty string is null.</summary>
    sealed class DateConverter : JsonConverter<DateTime?>
    {
        public override DateTime? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.GetString() is not { Length: > 0 } text) return null;
            var date = ConvertDateTime(text, default);
            return date != default ? date : throw new JsonException($"\"{text}\" is no date such as 2027-06-01");
        }

        public override void Write(Utf8JsonWriter writer, DateTime? date, JsonSerializerOptions options) =>
            writer.WriteStringValue(date?.ToString(dateFormats[1], CultureInfo.InvariantCulture));
    }

    sealed class FlagConverter : JsonConverter<bool>
    {
        public override bool Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Number ? reader.GetDouble() != 0 : reader.GetBoolean();

        public override void Write(Utf8JsonWriter writer, bool flag, JsonSerializerOptions options) => writer.WriteBooleanValue(flag);
    }
}
