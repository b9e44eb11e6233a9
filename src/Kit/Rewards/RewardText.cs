using System.Globalization;
using System.Text.RegularExpressions;

namespace Trillium.Kit;

/// <summary>Parses a reward written as code and amount, such as "C,150" for 150 coins.</summary>
public static partial class RewardText
{
    /// <summary>Returns the code and the amount, or null if the text is invalid.</summary>
    public static (string? Code, int Amount)? Read(string? text)
    {
        if (text is null || !Pattern().IsMatch(text)) return null;
        var comma = text.IndexOf(',');
        return int.TryParse(text.AsSpan(comma + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var amount) ? (text[..comma], amount) : null;
    }

    [GeneratedRegex("^[a-zA-Z0-9]{1,20},[0-9]{1,20}\\z")]
    private static partial Regex Pattern();
}
