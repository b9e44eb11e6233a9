using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using System.Text.RegularExpressions;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Parses settings that contain JSON.</summary>
public static partial class ConfigLoader
{
    /// <summary>Examples of the dates that settings can contain, for messages.</summary>
    public const string DateExamples = "\"2027-06-01\" or \"2027-06-01 18:00\"";

    static readonly string[] dateFormats = ["yyyy-MM-dd", "yyyy-MM-dd HH:mm", "yyyy-MM-dd HH:mm:ss"];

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
            FirebaseRemoteConfigMgr.WarnIgnored(key, GetReason(error));
            return fallback;
        }
    }

    /// <summary>Parses a boolean; null if there is no value. Accepts numbers, too: 0 is false.</summary>
    public static bool? ParseFlag(JsonNode? value) => value switch
    {
        null => null,
        JsonValue number when number.TryGetValue(out double parsed) => parsed != 0,
        JsonValue flag when flag.TryGetValue(out bool parsed) => parsed,
        _ => throw new FormatException($"\"{value}\" is neither true nor false"),
    };

    /// <summary>Reads a whole number, which can also be written as text. Returns the default value if it is missing.</summary>
    /// <exception cref="FormatException">It is something else.</exception>
    public static int ReadNumber(JsonNode node, string name, int defaultValue) => node[name] is not { } value ? defaultValue
        : int.TryParse(value.ToString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number
        : throw new FormatException($"{name} must be a whole number, not \"{value}\"");

    /// <summary>Parses all values of a setting, those that override others first. Skips invalid ones.</summary>
    /// <param name="key">Name of the setting.</param>
    /// <param name="jsonContext">Serializer context that contains <typeparamref name="T"/>.</param>
    public static IEnumerable<T> ReadAll<T>(string key, JsonSerializerContext jsonContext) where T : class =>
        (Game.Current.Find<IRemoteConfiguration>()?.GetAll(key) ?? []).Select(text => Parse<T>(text, key, jsonContext)).OfType<T>();

    /// <summary>Returns the value of a setting, or its last valid one while it is invalid. If it was never valid, returns the first valid value among
    /// those that it overrides. Returns null if there is none or the setting is an empty text.</summary>
    /// <param name="lastValid">Stores the last valid value on this device.</param>
    /// <param name="validate">Returns why a value is invalid; null if it is valid.</param>
    public static T? ReadLastValid<T>(string key, Stored<string> lastValid, JsonSerializerContext jsonContext, Func<T, string?> validate)
        where T : class
    {
        string[] values = [.. Game.Current.Find<IRemoteConfiguration>()?.GetAll(key) ?? []];
        if (values is [var current, .. var replaced])
        {
            if (current.Length == 0 || ParseValid(current) is not null) lastValid.Value = current;
            else if (replaced.Length > 0)
                FirebaseRemoteConfigMgr.WarnOnce($"The player's {key} replaces the whole setting in assets/configuration.json: "
                    + "copy all of it from there, then change the copy.");
        }
        if (lastValid is { Exists: true, Value: "" }) return null;
        return ParseValid(lastValid.Value) ?? values.Skip(1).Select(ParseValid).FirstOrDefault(value => value is not null);

        T? ParseValid(string text)
        {
            if (Parse<T>(text, key, jsonContext) is not { } value) return null;
            if (validate(value) is not { } error) return value;
            FirebaseRemoteConfigMgr.WarnIgnored(key, error);
            return null;
        }
    }

    /// <summary>Returns null if the setting is empty or invalid.</summary>
    public static T? Parse<T>(string? text, string key, JsonSerializerContext jsonContext) where T : class
    {
        if (string.IsNullOrEmpty(text)) return null;
        var type = optionsByContext.GetOrAdd(jsonContext, context => new(defaultOptions) { TypeInfoResolver = context }).GetTypeInfo(typeof(T));
        try
        {
            using var document = JsonDocument.Parse(text, LenientOptions);
            ConfigValidator.Validate(key, "", document.RootElement, type);
            return document.Deserialize((JsonTypeInfo<T>)type);
        }
        catch (Exception error) when (error is JsonException or ArgumentException or NotSupportedException)
        {
            FirebaseRemoteConfigMgr.WarnIgnored(key, GetReason(error));
            return null;
        }
    }

    /// <summary>Returns why a file with JSON cannot be read, and in which line the mistake is.</summary>
    public static string DescribeError(Exception error)
    {
        if (error is not JsonException { LineNumber: { } line }) return error.Message;
        var message = RestOfFile().Replace(error.Message.Split(" LineNumber: ")[0], "");
        // The exception counts lines from 0.
        return $"line {line + 1}: {message}{GetHint(message)}";
    }

    /// <summary>Everything after a misspelt word such as "ture", which the exception's message contains, too.</summary>
    [GeneratedRegex("(?<=^'\\w+)\\W.*(?=' is an invalid JSON literal)", RegexOptions.Singleline)]
    private static partial Regex RestOfFile();

    /// <summary>Returns what to do about an error whose message names only the first wrong character, which may be some lines below the mistake.</summary>
    static string GetHint(string message) => message switch
    {
        ['\'', '"' or '{', '\'', ..] when message.Contains("invalid after a value") => " A comma is missing before it.",
        ['\'', '<', ..] => " Git has marked lines that both you and an update have changed: keep one version, and delete the marks.",
        ['\'', '0', 'x', ..] or ['\'', '\'', ..] => " Use straight quotation marks (\"), also at the end of each text, and ordinary spaces.",
        _ when message.Contains("escapable") || message.Contains("hex digit") => " In paths, write / instead of \\.",
        // Examples in the guides have braces of their own.
        _ when message.Contains("single JSON value") || message.StartsWith("'{' is an invalid start of a property name", StringComparison.Ordinal) =>
            " One pair of braces must enclose all entries, with commas between them.",
        _ when message.Contains("matching open") || message.Contains("should be closed") => " Each { needs a }, and each [ a ].",
        _ when message.Contains("invalid JSON literal") || message.Contains("invalid end of a number")
            || (message.Contains("invalid start of a value") && char.IsLetter(message[1])) =>
            " Only numbers, true and false need no quotation marks.",
        _ => "",
    };

    /// <summary>Returns the message without the position in the text, which the game has reformatted.</summary>
    static string GetReason(Exception error)
    {
        var reason = error.Message.Split([" Path: ", " LineNumber: "], StringSplitOptions.None)[0];
        return error is JsonException { LineNumber: not null } ? $"it must be an object in braces: {reason}" : reason;
    }

    /// <summary>Logs the properties of a setting that the game does not know, such as misspelt ones.</summary>
    /// <param name="path">Name of the setting, and of the property in it that contains <paramref name="value"/>.</param>
    public static void WarnUnknown(string path, JsonNode value, params string[] knownNames)
    {
        foreach (var (name, _) in value.AsObject())
            if (!knownNames.Contains(name)) WarnUnknownName(path, name, knownNames);
    }

    /// <summary>Logs a name in a setting that the game does not know.</summary>
    /// <param name="path">Name of the setting, and of the property in it that contains the name.</param>
    public static void WarnUnknownName(string path, string name, IEnumerable<string> knownNames) =>
        FirebaseRemoteConfigMgr.WarnOnce($"Ignored \"{name}\" in the setting {path}: it can contain {string.Join(", ", knownNames)}.");

    /// <summary>Reads dates in settings; an empty string is null.</summary>
    sealed class DateConverter : JsonConverter<DateTime?>
    {
        public override DateTime? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.GetString() is { Length: > 0 } text ? ConvertDateTime(text, default) : null;

        public override void Write(Utf8JsonWriter writer, DateTime? date, JsonSerializerOptions options) =>
            writer.WriteStringValue(date?.ToString(dateFormats[^1], CultureInfo.InvariantCulture));
    }

    sealed class FlagConverter : JsonConverter<bool>
    {
        public override bool Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Number ? reader.GetDouble() != 0 : reader.GetBoolean();

        public override void Write(Utf8JsonWriter writer, bool flag, JsonSerializerOptions options) => writer.WriteBooleanValue(flag);
    }
}
