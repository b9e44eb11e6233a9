using System.Text;

namespace Trillium.Cloud;

/// <summary>What players write: whether it has words that are not wanted, compared as a whole and as somebody reads them who looks only briefly,
/// and what it is about.</summary>
public static class Words
{
    static readonly Lazy<HashSet<string>> rude = new(() => Read("masked-words")), official = new(() => Read("names"));

    /// <summary>Letters of other alphabets by those of English that they look like.</summary>
    static readonly Lazy<Dictionary<Rune, char>> lookAlikes = new(() =>
        Texts.Read("look-alikes").SelectMany(row => row[1].EnumerateRunes().Select(letter => (letter, row[0][0]))).ToDictionary());

    /// <summary>Where the English alphabet stands once more, or several times: wide, in circles, in fine writing.</summary>
    static readonly (int First, int Last)[] alphabets =
    [
        (0x249C, 0x24E9), (0xFF21, 0xFF3A), (0xFF41, 0xFF5A), (0x1D400, 0x1D6A3), (0x1F110, 0x1F129), (0x1F130, 0x1F149), (0x1F150, 0x1F169),
        (0x1F170, 0x1F189),
    ];

    /// <summary>In a name everything but letters stands between words: neither digits nor signs hide one, nor do digits that look like
    /// letters.</summary>
    public static bool FitsName(string name)
    {
        name = Seen(name);
        return !Split($"{name} {name.Replace('0', 'o').Replace('1', 'i')}", char.IsLetter)
            .Any(word => rude.Value.Contains(word) || official.Value.Contains(word));
    }

    public static bool IsRude(string text) => Split(Seen(text), char.IsLetterOrDigit).Any(rude.Value.Contains);

    /// <summary>What a player's message is about, as the neighbours' answers are sorted.</summary>
    public static string SituationOf(string message)
    {
        var text = Spaced(message);
        foreach (var entry in Texts.Read("keywords"))
            if (entry[1].Split(", ").Any(keyword => text.Contains($" {keyword} ", StringComparison.Ordinal))) return entry[0];
        return IsRude(message) ? "answer-rude"
            : string.IsNullOrWhiteSpace(text) ? "answer-emoji"
            : message.Contains('?') ? "answer-question"
            : "answer-other";
    }

    /// <summary>In small letters without apostrophes, with one blank between words and at both ends.</summary>
    static string Spaced(string text) => $" {string.Join(' ', Split(text.Replace("'", "").Replace("’", ""), char.IsLetterOrDigit))} ";

    /// <summary>In small letters without accents and invisible joiners, and with one letter for all that look alike.</summary>
    static string Seen(string text)
    {
        // Most are written in plain letters, and a chat has many.
        var plain = Ascii.IsValid(text) ? text.ToLowerInvariant()
            : Spelling.Simple(string.Concat(text.EnumerateRunes().Where(each => Plain.IsSeen(each) || Rune.IsWhiteSpace(each)).Select(InEnglish)));
        // A capital I is drawn like a small L.
        return plain.Replace('l', 'i');
    }

    static string InEnglish(Rune letter) => lookAlikes.Value.TryGetValue(letter, out var known) ? $"{known}"
        : Array.Find(alphabets, alphabet => letter.Value >= alphabet.First && letter.Value <= alphabet.Last) is { First: > 0 } alphabet
            ? $"{(char)('a' + (letter.Value - alphabet.First) % 26)}"
        : letter.ToString();

    static IEnumerable<string> Split(string text, Func<char, bool> isPart) =>
        string.Concat(text.Select(letter => isPart(letter) ? char.ToLowerInvariant(letter) : ' ')).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    static HashSet<string> Read(string name) => Texts.Read(name).Select(entry => Seen(entry[0])).ToHashSet(StringComparer.Ordinal);
}
