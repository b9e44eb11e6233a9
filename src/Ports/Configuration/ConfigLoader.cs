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
            Log.Warn($"Ignored the invalid setting {key}: {error.Message}");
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
            return JsonSerializer.Deserialize(text, (JsonTypeInfo<T>)type);
        }
        catch (Exception error) when (error is JsonException or ArgumentException or NotSupportedException)
        {
            Log.Warn($"Ignored the invalid setting {key}: {error.Message}");
            return null;
        }
    }

    /// <summary>Reads dates in settings; an empty string is null.</summary>
    sealed class DateConverter : JsonConverter<DateTime?>
    {
        public override DateTime? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.GetString() is not { Length: > 0 } text) return null;
            var date = ConvertDateTime(text, default);
            return date != default ? date : throw new JsonException($"\"{text}\" is no date");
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
