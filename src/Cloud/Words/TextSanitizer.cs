using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Trillium.Cloud;

/// <summary>Texts of players as others will see them.</summary>
static partial class Plain
{
    /// <summary>Letters that are drawn as nothing, though they count as letters or signs.</summary>
    const string Blanks = "\u115F\u1160\u2800\u3164\uFFA0";

    /// <summary>One line without invisible letters, cut to its length, but never through a letter. Empty when nobody would see anything of
    /// it.</summary>
    public static string Line(string text, int longest)
    {
        var line = new StringBuilder();
        foreach (var letter in Pile().Replace(text, "").EnumerateRunes())
        {
            if (line.Length + letter.Utf16SequenceLength > longest) break;
            line.Append(Rune.GetUnicodeCategory(letter) switch
            {
                UnicodeCategory.Control or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator => " ",
                // Joiners make one picture out of several; the rest only hides or turns text around.
                UnicodeCategory.Format when letter.Value is not (0x200C or 0x200D) => "",
                _ => letter.ToString(),
            });
        }
        var seen = line.ToString().Trim();
        return seen.EnumerateRunes().Any(IsSeen) ? seen : "";
    }

    /// <summary>What somebody may be called. Empty when nobody may.</summary>
    public static string Name(string text, int longest) => Line(text, longest) is var name && Words.FitsName(name) ? name : "";

    public static bool IsSeen(Rune letter) => !Rune.IsWhiteSpace(letter) && !Blanks.Contains(letter.ToString(), StringComparison.Ordinal)
        && Rune.GetUnicodeCategory(letter) is not (UnicodeCategory.Format or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark);

    /// <summary>More marks on a letter than a script needs: they would cover the lines of others.</summary>
    [GeneratedRegex(@"(?<=([\p{Mn}\p{Me}]\p{Cf}*){4})[\p{Mn}\p{Me}]+")]
    private static partial Regex Pile();
}
