using System.Globalization;
using System.Security.Cryptography;
using System.Text.RegularExpressions;

namespace Trillium.Cloud;

/// <summary>Creates and checks the ids of documents.</summary>
public static partial class Ids
{
    const char PriorityPrefix = '-';

    /// <summary>Returns an id that begins with the time, so that documents sort by creation.</summary>
    public static string Create(Timestamp time) => string.Create(CultureInfo.InvariantCulture, $"{time.Seconds:x9}{time.Nanoseconds / 1000:x5}")
        + RandomNumberGenerator.GetHexString(8, lowercase: true);

    /// <summary>Returns an id that sorts before all ordinary ones.</summary>
    public static string CreateWithPriority(Timestamp time) => PriorityPrefix + Create(time);

    public static bool HasPriority(string id) => id.StartsWith(PriorityPrefix);

    /// <summary>Whether this is the id of a neighbour, a simulated player. Ids of real players begin with other letters.</summary>
    public static bool IsNeighbour(string id) => id.StartsWith('n');

    public static bool IsValid(string text) => ValidId().IsMatch(text);

    [GeneratedRegex(@"\A[A-Za-z0-9_-]{1,100}\z")]
    private static partial Regex ValidId();
}
