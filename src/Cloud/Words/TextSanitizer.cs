using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Trillium.Cloud;

/// <summary>Cleans texts that players have written, such as names and chat messages.</summary>
static partial class TextSanitizer
{
    /// <summary>Characters without a visible shape, although Unicode classifies them as letters or symbols.</summary>
    const string BlankCharacters = "\u115F\u1160\u2800\u3164\uFFA0";

    static readonly Lazy<HashSet<string>> givenNames =
        new(() => TextResources.Read("given-names").Select(entry => entry[0]).ToHashSet(StringComparer.OrdinalIgnoreCase));

    /// <summary>Returns a single line without control characters, shortened to the maximum length. Empty if nothing visible is left.</summary>
    public static string CleanLine(string text, int maxLength)
    {
        var cleaned = new StringBuilder();
        foreach (var character in ExcessMarks().Replace(text, "").EnumerateRunes())
        {
            if (cleaned.Length + character.Utf16SequenceLength > maxLength) break;
            cleaned.Append(Rune.GetUnicodeCategory(character) switch
            {
                UnicodeCategory.Control or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator => " ",
                // Keep joiners, which emojis and some scripts need. Other format characters could hide text or reverse its direction.
                UnicodeCategory.Format when character.Value is not (0x200C or 0x200D) => "",
                _ => character.ToString(),
            });
        }
        var trimmed = cleaned.ToString().Trim();
        return trimmed.EnumerateRunes().Any(IsVisible) ? trimmed : "";
    }

    /// <summary>Returns the cleaned name; empty if it is not allowed.</summary>
    public static string CleanName(string text, int maxLength) =>
        CleanLine(text, maxLength) is var name && TextClassifier.IsAllowedName(name) ? name : "";

    /// <summary>Returns a country's code; shortened if a client has sent another text.</summary>
    public static string CleanCountry(string text) => CleanLine(text, 20);

    /// <summary>Returns the name by which neighbours address a user: only the given name of "Anna Miller", but the whole name of "The Boss".
    /// "neighbour" if it is missing or not allowed.</summary>
    public static string GetShortName(Fields user)
    {
        var name = user.GetString("displayName");
        var firstWord = name.Split(' ')[0];
        if (givenNames.Value.Contains(firstWord)) name = firstWord;
        return name.Length == 0 || !TextClassifier.IsAllowedName(name) ? "neighbour" : name;
    }

    public static bool IsVisible(Rune character) =>
        !Rune.IsWhiteSpace(character) && !BlankCharacters.Contains(character.ToString(), StringComparison.Ordinal)
        && Rune.GetUnicodeCategory(character) is not (UnicodeCategory.Format or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark);

    /// <summary>Combining marks, such as accents, beyond the fourth on a letter. They would cover other lines.</summary>
    [GeneratedRegex(@"(?<=([\p{Mn}\p{Me}]\p{Cf}*){4})[\p{Mn}\p{Me}]+")]
    private static partial Regex ExcessMarks();
}
