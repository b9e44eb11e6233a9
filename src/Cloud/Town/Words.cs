namespace Trillium.Cloud;

/// <summary>Words that are not wanted, compared as a whole and in any case.</summary>
public static class Words
{
    static readonly Lazy<HashSet<string>> rude = new(() => Read("masked-words")), official = new(() => Read("names"));

    /// <summary>In a name everything but letters stands between words: neither digits nor signs hide one.</summary>
    public static bool FitsName(string name) => !Split(name, char.IsLetter).Any(word => rude.Value.Contains(word) || official.Value.Contains(word));

    public static bool IsRude(string text) => Split(text, char.IsLetterOrDigit).Any(rude.Value.Contains);

    /// <summary>In small letters without apostrophes, with one blank between words and at both ends.</summary>
    public static string Spaced(string text) => $" {string.Join(' ', Split(text.Replace("'", "").Replace("’", ""), char.IsLetterOrDigit))} ";

    static IEnumerable<string> Split(string text, Func<char, bool> isPart) =>
        string.Concat(text.Select(letter => isPart(letter) ? char.ToLowerInvariant(letter) : ' ')).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    static HashSet<string> Read(string name) => Texts.Read(name).Select(entry => entry[0]).ToHashSet(StringComparer.Ordinal);
}
