using System.Globalization;

namespace Trillium.Cloud;

/// <summary>Converts text to lower case without accents, for searches and comparisons.</summary>
public static class TextNormalizer
{
    static readonly Dictionary<char, string> replacements = new (string Replacement, string Originals)[]
    {
        ("a", "àáâãäåāăąǎạảấầẩẫậắằẳẵặ"), ("ae", "æ"), ("c", "çćĉċč"), ("d", "ďđð"), ("e", "èéêëēĕėęěẹẻẽếềểễệ"), ("g", "ĝğġģ"), ("h", "ĥħ"),
        ("i", "ìíîïĩīĭįıİỉị"), ("j", "ĵ"), ("k", "ķ"), ("l", "ĺļľŀł"), ("n", "ñńņňŉ"), ("o", "òóôõöøōŏőơọỏốồổỗộớờởỡợ"), ("oe", "œ"), ("r", "ŕŗř"),
        ("s", "śŝşšș"), ("ss", "ß"), ("t", "ţťŧț"), ("th", "þ"), ("u", "ùúûüũūŭůűųưụủứừửữự"), ("w", "ŵ"), ("y", "ýÿŷỳỵỷỹ"), ("z", "źżž"),
        ("ff", "ﬀ"), ("fi", "ﬁ"), ("fl", "ﬂ"), ("ffi", "ﬃ"), ("ffl", "ﬄ"),
    }.SelectMany(row => row.Originals.Select(original => (original, row.Replacement))).ToDictionary();

    public static string Normalize(string text) => string.Concat(text.Select(char.ToLowerInvariant)
        // Remove combining accents, which are separate characters.
        .Where(character => char.GetUnicodeCategory(character) != UnicodeCategory.NonSpacingMark)
        .Select(character => replacements.GetValueOrDefault(character) ?? character.ToString()));
}
