using System.Globalization;
using System.Text;

namespace Trillium.Cloud;

/// <summary>Texts of players as others will see them.</summary>
static class Plain
{
    /// <summary>One line without invisible letters, cut to its length, but never through a letter.</summary>
    public static string Line(string text, int longest)
    {
        var line = new StringBuilder();
        foreach (var letter in text.EnumerateRunes())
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
        return line.ToString().Trim();
    }
}
