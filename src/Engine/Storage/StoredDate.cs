using System.Globalization;

namespace Trillium.Engine;

/// <summary>Dates as texts: the decimal digits of their binary form, which keeps whether they are local or universal.</summary>
public static class StoredDate
{
    public static string Write(DateTime date) => date.ToBinary().ToString(CultureInfo.InvariantCulture);

    /// <summary>Null for whatever is no such text.</summary>
    public static DateTime? Read(string? text)
    {
        if (!long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var binary)) return null;
        try
        {
            return DateTime.FromBinary(binary);
        }
        catch (ArgumentException)
        {
            return null;
        }
    }
}
