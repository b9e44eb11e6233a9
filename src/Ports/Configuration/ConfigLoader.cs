using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Reads the longer settings, and falls back on a given value wherever they make no sense.</summary>
public static class ConfigLoader
{
    static readonly string[] dateFormats = ["yyyy-MM-dd", "yyyy-MM-dd HH:mm:ss"];

    /// <summary>Whoever writes settings may leave notes in them, and a comma behind the last entry.</summary>
    public static readonly JsonDocumentOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    static readonly JsonSerializerOptions format = new()
    {
        PropertyNameCaseInsensitive = true,
        RespectNullableAnnotations = true,
        AllowTrailingCommas = Lenient.AllowTrailingCommas,
        ReadCommentHandling = Lenient.CommentHandling,
        Converters = { new DateConverter(), new FlagConverter() },
    };

    static readonly ConcurrentDictionary<JsonSerializerContext, JsonSerializerOptions> formats = [];

    public static DateTime ConvertDateTime(string? text, DateTime otherwise) =>
        DateTime.TryParseExact(text, dateFormats, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : otherwise;

    /// <summary>Reads the settings, or what a service has answered.</summary>
    public static T Load<T>(string json, T otherwise, Func<JsonNode, T> parse)
    {
        if (string.IsNullOrWhiteSpace(json)) return otherwise;
        try
        {
            return JsonNode.Parse(json, documentOptions: Lenient) is { } node ? parse(node) : otherwise;
        }
        catch (Exception error)
        {
            Log.Warn($"A text cannot be read: {error.Message}");
            return otherwise;
        }
    }

    /// <summary>A flag may also be written as a number, 0 for no.</summary>
    public static bool? Flag(JsonNode? value) => value switch
    {
        null => null,
        JsonValue number when number.TryGetValue(out double amount) => amount != 0,
        _ => (bool)value,
    };

    /// <summary>The setting of that name as a record of its own, and after it what it has taken the place of.</summary>
    /// <param name="key">The setting's name.</param>
    /// <param name="json">Where the record is listed.</param>
    public static IEnumerable<T> ReadAll<T>(string key, JsonSerializerContext json) where T : class =>
        (Game.Current.Find<IRemoteConfiguration>()?.GetAll(key) ?? []).Select(text => Parse<T>(text, key, json)).OfType<T>();

    /// <summary>A setting's text as a record. Null for none, and with a line in the log where a member is missing that it must have, or is of
    /// another kind.</summary>
    public static T? Parse<T>(string? text, string key, JsonSerializerContext json) where T : class
    {
        if (string.IsNullOrEmpty(text)) return null;
        var type = formats.GetOrAdd(json, known => new(format) { TypeInfoResolver = known }).GetTypeInfo(typeof(T));
        try
        {
            return JsonSerializer.Deserialize(text, (JsonTypeInfo<T>)type);
        }
        catch (Exception error) when (error is JsonException or ArgumentException or NotSupportedException)
        {
            Log.Warn($"The setting {key} is left out: {error.Message}");
            return null;
        }
    }

    /// <summary>Dates as they stand in settings; an empty text is no date.</summary>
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
