using System.Globalization;

namespace Trillium.Cloud;

/// <summary>How a text is written in a hurry: in small letters and without accents. Who searches minds neither.</summary>
public static class Spelling
{
    static readonly Dictionary<char, string> letters = new (string Simple, string Others)[]
    {
        ("a", "àáâãäåāăąǎạảấầẩẫậắằẳẵặ"), ("ae", "æ"), ("c", "çćĉċč"), ("d", "ďđð"), ("e", "èéêëēĕėęěẹẻẽếềểễệ"), ("g", "ĝğġģ"), ("h", "ĥħ"),
        ("i", "ìíîïĩīĭįıİỉị"), ("j", "ĵ"), ("k", "ķ"), ("l", "ĺļľŀł"), ("n", "ñńņňŉ"), ("o", "òóôõöøōŏőơọỏốồổỗộớờởỡợ"), ("oe", "œ"), ("r", "ŕŗř"),
        ("s", "śŝşšș"), ("ss", "ß"), ("t", "ţťŧț"), ("th", "þ"), ("u", "ùúûüũūŭůűųưụủứừửữự"), ("w", "ŵ"), ("y", "ýÿŷỳỵỷỹ"), ("z", "źżž"),
        ("ff", "ﬀ"), ("fi", "ﬁ"), ("fl", "ﬂ"), ("ffi", "ﬃ"), ("ffl", "ﬄ"),
    }.SelectMany(row => row.Others.Select(other => (other, row.Simple))).ToDictionary();

    public static string Simple(string text) => string.Concat(text.Select(char.ToLowerInvariant)
        // An accent may also stand behind its letter.
        .Where(letter => char.GetUnicodeCategory(letter) != UnicodeCategory.NonSpacingMark)
        .Select(letter => letters.GetValueOrDefault(letter) ?? letter.ToString()));
}
