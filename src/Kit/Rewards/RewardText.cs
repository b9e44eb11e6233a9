using System.Globalization;
using System.Text.RegularExpressions;

namespace Trillium.Kit;

/// <summary>How settings write a reward: its code and how much of it, as "C,150".</summary>
public static partial class RewardText
{
    /// <summary>Null for what is not written so.</summary>
    public static (string? Code, int Amount)? Read(string? text)
    {
        if (text is null || !Format().IsMatch(text)) return null;
        var comma = text.IndexOf(',');
        return int.TryParse(text.AsSpan(comma + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var amount) ? (text[..comma], amount) : null;
    }

    [GeneratedRegex("^[a-zA-Z0-9]{1,20},[0-9]{1,20}\\z")]
    private static partial Regex Format();
}
