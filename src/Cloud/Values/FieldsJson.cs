using System.Buffers;
using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Trillium.Cloud;

/// <summary>Converts fields to JSON and back, for the store and for messages. Types that JSON lacks become strings with a leading "@"; in other
/// strings a leading "@" is doubled. Timestamps since 1970 sort correctly as strings.</summary>
public static class FieldsJson
{
    const string Now = "@now", Delete = "@delete";

    /// <summary>The range of <see cref="DateTimeOffset"/>, in seconds since 1970.</summary>
    static readonly long minSeconds = DateTimeOffset.MinValue.ToUnixTimeSeconds(), maxSeconds = DateTimeOffset.MaxValue.ToUnixTimeSeconds();

    const int MaxDepth = 100;

    /// <summary>For limits, each value counts as at least this many bytes: in memory, a short one takes far more space than in JSON.</summary>
    const int MinValueLength = 50;

    /// <param name="maxDepth">Maximum nesting of fields and lists.</param>
    public static byte[] Serialize(Fields fields, int maxDepth = MaxDepth) => SerializeValue(fields, maxDepth);

    public static byte[] SerializeValue(object? value, int maxDepth = MaxDepth)
    {
        var buffer = new ArrayBufferWriter<byte>();
        var options = new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, MaxDepth = maxDepth };
        using (var writer = new Utf8JsonWriter(buffer, options)) Write(writer, value);
        return buffer.WrittenSpan.ToArray();
    }

    /// <summary>Returns the length in bytes that counts for limits. Throws a <see cref="JsonException"/> if the text is invalid.</summary>
    public static int GetEffectiveLength(ReadOnlySpan<byte> json)
    {
        var reader = new Utf8JsonReader(json, new JsonReaderOptions { MaxDepth = MaxDepth });
        var valueCount = 0;
        while (reader.Read() && (reader.CurrentDepth, reader.TokenType) != (0, JsonTokenType.EndObject))
            if (reader.TokenType is not (JsonTokenType.PropertyName or JsonTokenType.EndObject or JsonTokenType.EndArray)) valueCount++;
        return Math.Max(json.Length, MinValueLength * valueCount);
    }

    /// <summary>Reads the JSON object with which the text begins. Throws a <see cref="JsonException"/> if it is missing or invalid.</summary>
    public static Fields Deserialize(ReadOnlySpan<byte> json)
    {
        try
        {
            var reader = new Utf8JsonReader(json, new JsonReaderOptions { MaxDepth = MaxDepth });
            reader.Read();
            return ReadValue(ref reader) as Fields ?? throw new JsonException("Expected a JSON object");
        }
        catch (InvalidOperationException error)
        {
            // The reader throws this for strings with invalid characters, such as half of a surrogate pair.
            throw new JsonException(error.Message, error);
        }
    }

    public static Fields Deserialize(string json) => Deserialize(Encoding.UTF8.GetBytes(json));

    public static string Encode(Timestamp time) => string.Create(CultureInfo.InvariantCulture, $"@{time.Seconds:D12}.{time.Nanoseconds:D9}");

    public static string Encode(string text) => text.StartsWith('@') ? "@" + text : text;

    static void Write(Utf8JsonWriter writer, object? value)
    {
        switch (value)
        {
            case null: writer.WriteNullValue(); break;
            case string text: writer.WriteStringValue(Encode(text)); break;
            case bool flag: writer.WriteBooleanValue(flag); break;
            case long integer: writer.WriteNumberValue(integer); break;
            case int integer: writer.WriteNumberValue(integer); break;
            // Write a decimal point or an exponent, so that the value is read as a double again.
            case double number:
                var digits = number.ToString("R", CultureInfo.InvariantCulture);
                writer.WriteRawValue(digits.AsSpan().ContainsAny('.', 'E') ? digits : digits + ".0");
                break;
            case Timestamp time: writer.WriteStringValue(Encode(time)); break;
            case Marker marker: writer.WriteStringValue(marker == Marker.Now ? Now : Delete); break;
            case Fields fields:
                writer.WriteStartObject();
                foreach (var (name, fieldValue) in fields)
                {
                    writer.WritePropertyName(name);
                    Write(writer, fieldValue);
                }
                writer.WriteEndObject();
                break;
            case IEnumerable<object?> list:
                writer.WriteStartArray();
                foreach (var item in list) Write(writer, item);
                writer.WriteEndArray();
                break;
            default: throw new ArgumentException($"A document cannot hold a {value.GetType().Name}");
        }
    }

    static object? ReadValue(ref Utf8JsonReader reader)
    {
        switch (reader.TokenType)
        {
            case JsonTokenType.String: return Decode(reader.GetString()!);
            case JsonTokenType.True: return true;
            case JsonTokenType.False: return false;
            case JsonTokenType.Number:
                if (!reader.ValueSpan.ContainsAny(".eE"u8) && reader.TryGetInt64(out var integer)) return integer;
                // Infinity could be read, but not written again.
                return reader.GetDouble() is var number && double.IsFinite(number) ? number : throw new JsonException("The number is too large");
            case JsonTokenType.StartObject:
                var fields = new Fields();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    var name = reader.GetString()!;
                    reader.Read();
                    fields[name] = ReadValue(ref reader);
                }
                return fields;
            case JsonTokenType.StartArray:
                var list = new List<object?>();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) list.Add(ReadValue(ref reader));
                return list;
            default: return null;
        }
    }

    static object Decode(string text)
    {
        if (!text.StartsWith('@')) return text;
        return text switch
        {
            Now => Marker.Now,
            Delete => Marker.Delete,
            _ when text.StartsWith("@@", StringComparison.Ordinal) => text[1..],
            _ when text.IndexOf('.') is > 0 and var dot
                && long.TryParse(text.AsSpan(1, dot - 1), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var seconds)
                && int.TryParse(text.AsSpan(dot + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var nanoseconds)
                && seconds >= minSeconds && seconds <= maxSeconds && nanoseconds < 1_000_000_000 => new Timestamp(seconds, nanoseconds),
            _ => text,
        };
    }
}
