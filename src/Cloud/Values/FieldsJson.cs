using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Trillium.Cloud;

/// <summary>Fields as JSON: in the store and on the line. What JSON does not know is a text behind an "@"; a text that begins with one gets a second.
/// So stamps sort as texts do.</summary>
public static class FieldsJson
{
    const string Now = "@now", Delete = "@delete";

    /// <summary>No calendar knows what lies before or after them.</summary>
    static readonly long firstSecond = DateTimeOffset.MinValue.ToUnixTimeSeconds(), lastSecond = DateTimeOffset.MaxValue.ToUnixTimeSeconds();

    const int Deepest = 100;

    /// <param name="deepest">So many fields and lists may lie in each other.</param>
    public static byte[] Write(Fields fields, int deepest = Deepest) => WriteValue(fields, deepest);

    public static byte[] WriteValue(object? value, int deepest = Deepest)
    {
        using var stream = new MemoryStream();
        var options = new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, MaxDepth = deepest };
        using (var writer = new Utf8JsonWriter(stream, options)) Write(writer, value);
        return stream.ToArray();
    }

    /// <summary>Throws <see cref="JsonException"/> when it is anything but fields.</summary>
    public static Fields Read(ReadOnlySpan<byte> json)
    {
        try
        {
            var reader = new Utf8JsonReader(json, new JsonReaderOptions { MaxDepth = Deepest });
            reader.Read();
            return ReadValue(ref reader) as Fields ?? throw new JsonException("These are no fields");
        }
        catch (InvalidOperationException error)
        {
            // Half a character in a text is found only when that is read.
            throw new JsonException(error.Message, error);
        }
    }

    public static Fields Read(string json) => Read(Encoding.UTF8.GetBytes(json));

    public static string Text(Stamp stamp) => string.Create(CultureInfo.InvariantCulture, $"@{stamp.Seconds:D12}.{stamp.Nanoseconds:D9}");

    public static string Text(string text) => text.StartsWith('@') ? "@" + text : text;

    static void Write(Utf8JsonWriter writer, object? value)
    {
        switch (value)
        {
            case null: writer.WriteNullValue(); break;
            case string text: writer.WriteStringValue(Text(text)); break;
            case bool flag: writer.WriteBooleanValue(flag); break;
            case long whole: writer.WriteNumberValue(whole); break;
            case int whole: writer.WriteNumberValue(whole); break;
            // With a point or an exponent, so that it comes back as what it was.
            case double number:
                var digits = number.ToString("R", CultureInfo.InvariantCulture);
                writer.WriteRawValue(digits.AsSpan().ContainsAny('.', 'E') ? digits : digits + ".0");
                break;
            case Stamp stamp: writer.WriteStringValue(Text(stamp)); break;
            case Marker marker: writer.WriteStringValue(marker == Marker.Now ? Now : Delete); break;
            case Fields fields:
                writer.WriteStartObject();
                foreach (var (name, inner) in fields)
                {
                    writer.WritePropertyName(name);
                    Write(writer, inner);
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
            case JsonTokenType.String: return ReadText(reader.GetString()!);
            case JsonTokenType.True: return true;
            case JsonTokenType.False: return false;
            case JsonTokenType.Number:
                if (!reader.ValueSpan.ContainsAny(".eE"u8) && reader.TryGetInt64(out var whole)) return whole;
                // One without end could be read, but never written again.
                return reader.GetDouble() is var number && double.IsFinite(number) ? number : throw new JsonException("This number is too large");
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

    static object ReadText(string text)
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
                && seconds >= firstSecond && seconds <= lastSecond && nanoseconds < 1_000_000_000 =>
                    new Stamp(seconds, nanoseconds),
            _ => text,
        };
    }
}
