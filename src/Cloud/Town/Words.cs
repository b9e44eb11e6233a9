using System.Globalization;

namespace Trillium.Cloud;

/// <summary>Words that are not wanted, compared as a whole and in any case.</summary>
public static class Words
{
    static readonly Lazy<HashSet<string>> rude = new(() => Read("masked-words")), official = new(() => Read("names"));

    /// <summary>Letters of other scripts that look like these.</summary>
    const string Others = "авсеһіјкмнорѕтухαεικνορτυ", Alike = "abcehijkmhopstyxaeikvoptu";

    /// <summary>In a name everything but letters stands between words: neither digits nor signs hide one, nor do letters that look alike.</summary>
    public static bool FitsName(string name) =>
        !Split(Seen(name), char.IsLetter).Any(word => rude.Value.Contains(word) || official.Value.Contains(word));

    public static bool IsRude(string text) => Split(text, char.IsLetterOrDigit).Any(rude.Value.Contains);

    /// <summary>In small letters without apostrophes, with one blank between words and at both ends.</summary>
    public static string Spaced(string text) => $" {string.Join(' ', Split(text.Replace("'", "").Replace("’", ""), char.IsLetterOrDigit))} ";

    /// <summary>As somebody reads it who looks only briefly: without accents and joiners.</summary>
    static string Seen(string name) => string.Concat(Spelling.Simple(string.Concat(name.Select(Narrow)))
        .Where(letter => char.GetUnicodeCategory(letter) != UnicodeCategory.Format)
        .Select(letter => Others.IndexOf(letter) is >= 0 and var i ? Alike[i] : letter));

    /// <summary>Wide letters stand in the same order as the usual ones.</summary>
    static char Narrow(char letter) => letter is >= '\uFF01' and <= '\uFF5E' ? (char)(letter - '\uFF01' + '!') : letter;

    static IEnumerable<string> Split(string text, Func<char, bool> isPart) =>
        string.Concat(text.Select(letter => isPart(letter) ? char.ToLowerInvariant(letter) : ' ')).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    static HashSet<string> Read(string name) => Texts.Read(name).Select(entry => entry[0]).ToHashSet(StringComparer.Ordinal);
}
