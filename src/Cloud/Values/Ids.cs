using System.Globalization;
using System.Security.Cryptography;
using System.Text.RegularExpressions;

namespace Trillium.Cloud;

/// <summary>Names of documents.</summary>
public static partial class Ids
{
    const char First = '-';

    /// <summary>Begins with the time, so that documents lie in the order in which they were made.</summary>
    public static string Next(Stamp stamp) => string.Create(CultureInfo.InvariantCulture, $"{stamp.Seconds:x9}{stamp.Nanoseconds / 1000:x5}")
        + RandomNumberGenerator.GetHexString(8, lowercase: true);

    /// <summary>Lies before all of the others.</summary>
    public static string NextOfFirst(Stamp stamp) => First + Next(stamp);

    public static bool IsFirst(string id) => id.StartsWith(First);

    /// <summary>No account of a player begins so.</summary>
    public static bool IsNeighbour(string id) => id.StartsWith('n');

    public static bool IsId(string text) => Id().IsMatch(text);

    [GeneratedRegex(@"\A[A-Za-z0-9_-]{1,100}\z")]
    private static partial Regex Id();
}
