using System.Buffers;
using System.Text;
using System.Text.RegularExpressions;

namespace Trillium.Cloud;

/// <summary>Finds unwanted words in players' texts, also in unusual spellings, and the topic of a message.</summary>
public static partial class TextClassifier
{
    /// <summary>Digits and signs that look like letters, and these letters. 0 and 1 are treated separately.</summary>
    const string LetterDigits = "3456789$!+€", ReplacedLetters = "easgtbgsite";

    /// <summary>Words with fewer letters are not searched within a sequence of single letters, which can be an abbreviation.</summary>
    const int MinSpelledLength = 4;

    static readonly Lazy<HashSet<string>> reservedWords = new(() => Read("names"));

    /// <summary>Rude words and phrases between spaces. In the list, "*" stands for any letters: without a space, the word is also found in longer
    /// ones. Phrases are also found without the spaces in them.</summary>
    static readonly Lazy<string[]> rudeWordList = new(() =>
        [.. Read("masked-words").SelectMany(phrase => new[] { phrase, phrase.Replace(" ", "") })
            .SelectMany(word => new[] { $" {word.Trim('*')} ", $" {word} ".Replace("* ", "").Replace(" *", "") }).Distinct()]);

    static readonly Lazy<SearchValues<string>> rudeWords = new(() => SearchValues.Create(rudeWordList.Value, StringComparison.Ordinal));

    static readonly Lazy<SearchValues<string>> longRudeWords = new(() => SearchValues.Create(
        [.. rudeWordList.Value.Select(word => word.Trim()).Where(word => word.Length >= MinSpelledLength)], StringComparison.Ordinal));

    /// <summary>Latin letters and digits, by other characters that look like them.</summary>
    static readonly Lazy<Dictionary<Rune, char>> lookAlikes = new(() =>
        TextResources.Read("look-alikes").SelectMany(row => row[1].EnumerateRunes().Select(character => (character, row[0][0]))).ToDictionary());

    /// <summary>Unicode ranges with variants of the Latin alphabet, such as full-width or circled letters.</summary>
    static readonly (int First, int Last)[] alphabets =
    [
        (0x249C, 0x24E9), (0xFF21, 0xFF3A), (0xFF41, 0xFF5A), (0x1D400, 0x1D6A3), (0x1F110, 0x1F129), (0x1F130, 0x1F149), (0x1F150, 0x1F169),
        (0x1F170, 0x1F189),
    ];

    /// <summary>Whether a name contains no rude or reserved word, not even in a spelling such as "Adm1n".</summary>
    public static bool IsAllowedName(string name) => !IsRude(name) && !GetReadings(name).Any(text =>
        JoinLetters(text).Any(word => rudeWords.Value.Contains($" {word} ") || reservedWords.Value.Contains(word))
        || Split(text, char.IsLetter).Concat(JoinWords(text)).Any(reservedWords.Value.Contains));

    /// <summary>Returns the letters of each word, to find "Ad-min", and of all words together, to find "A d m i n". Does not join a name with an
    /// initial, such as "Shi T.", and leaves out one or two letters such as "gm" from "G.M. Miller".</summary>
    static IEnumerable<string> JoinLetters(string name)
    {
        var words = SplitAtSpaces(name);
        var hasInitial = words.Exists(word => word.Length == 1) && words.Exists(word => word.Length > 1);
        return words.Append(hasInitial ? "" : string.Concat(words)).Where(word => word.Length > 2);
    }

    /// <summary>Returns all sequences of words without the spaces between them, to find "A dmin Team". Skips short ones, which can be a name with an
    /// initial: "Mo D.".</summary>
    static IEnumerable<string> JoinWords(string name)
    {
        var words = SplitAtSpaces(name);
        return Enumerable.Range(0, words.Count).SelectMany(start => Enumerable.Range(start + 1, words.Count - start)
            .Select(end => string.Concat(words[start..end]))).Where(joined => joined.Length > 4);
    }

    /// <summary>Returns the letters of each word.</summary>
    static List<string> SplitAtSpaces(string name) =>
        Split(name, character => !char.IsWhiteSpace(character)).Select(word => string.Concat(word.Where(char.IsLetter))).ToList();

    public static bool IsRude(string text) => GetReadings(text).Any(reading =>
        $" {string.Join(' ', Split(reading, char.IsLetter))} ".AsSpan().ContainsAny(rudeWords.Value)
        || MaskedWord().Matches(reading).Any(match => rudeWordList.Value.Any(word => CanStandFor($" {match.Value} ", word)))
        || SpelledWord().Matches(reading).Any(match => GetLetters(match.Value).AsSpan().ContainsAny(longRudeWords.Value))
        || SplitWord().Matches(reading).Any(match => $" {GetLetters(match.Value)} ".AsSpan().ContainsAny(rudeWords.Value)));

    static string GetLetters(string text) => string.Concat(text.Where(char.IsLetter));

    /// <summary>Whether the text contains the word if each asterisk stands for any letter.</summary>
    static bool CanStandFor(string text, string word)
    {
        for (var start = 0; start + word.Length <= text.Length; start++)
        {
            var length = 0;
            while (length < word.Length && (text[start + length] == word[length] || (text[start + length] == '*' && word[length] != ' '))) length++;
            if (length == word.Length) return true;
        }
        return false;
    }

    /// <summary>Returns the ways in which a text can be read: also with letters instead of digits, to find "Adm1n", with spaces between joined words, to
    /// find "TheAdmin", and with fewer repetitions, to find "Adminnn".</summary>
    static IEnumerable<string> GetReadings(string text) =>
        new[] { text, WordBoundary().Replace(text, " ") }.Distinct().Select(Canonicalize)
            .SelectMany(reading => new[] { reading, ReplaceDigits(reading) })
            .SelectMany(reading => Repetition().IsMatch(reading)
                ? [reading, Repetition().Replace(reading, "$1"), Repetition().Replace(reading, "$1$1"), DoubleLetter().Replace(reading, "$1")]
                : new[] { reading })
            .Distinct();

    /// <summary>Replaces digits by letters. At the end of a word, replaces only 0 and 1: the others are more often a number, as in "Ky25".</summary>
    static string ReplaceDigits(string text)
    {
        var characters = text.Replace('0', 'o').Replace('1', 'i').ToCharArray();
        for (var i = characters.Length - 2; i >= 0; i--)
            if (char.IsLetter(characters[i + 1]) && LetterDigits.IndexOf(characters[i]) is >= 0 and var index) characters[i] = ReplacedLetters[index];
        return new(characters);
    }

    /// <summary>A letter that is repeated at least twice.</summary>
    [GeneratedRegex(@"(\p{L})\1{2,}")]
    private static partial Regex Repetition();

    [GeneratedRegex(@"(\p{L})\1+")]
    private static partial Regex DoubleLetter();

    /// <summary>A word with asterisks between its letters.</summary>
    [GeneratedRegex(@"\p{L}+(\*+\p{L}+)+\*?")]
    private static partial Regex MaskedWord();

    /// <summary>Single letters with spaces or punctuation marks between them.</summary>
    [GeneratedRegex(@"(?<!\p{L})\p{L}([\s._-]{1,3}\p{L}(?!\p{L})){2,}")]
    private static partial Regex SpelledWord();

    /// <summary>A word with punctuation marks between its letters, also between single letters with spaces.</summary>
    [GeneratedRegex(@"\p{L}+([._-]+\p{L}+)+|(?<!\p{L})\p{L}(\s+\p{L}(?!\p{L})){2,}")]
    private static partial Regex SplitWord();

    /// <summary>The place before a capital letter within a word.</summary>
    [GeneratedRegex(@"(?<=\p{Ll})(?=\p{Lu})")]
    private static partial Regex WordBoundary();

    /// <summary>Returns the topic of a message, such as "answer-question", by which simulated players choose their reply. In the list of keywords,
    /// "^" and "$" stand for the beginning and the end of a message, and "friend" also for relatives and pets.</summary>
    public static string GetSituation(string message)
    {
        var words = Relative().Replace(SeparateWords(message), "friend");
        var text = $" ^{words}$ ";
        foreach (var entry in TextResources.Read("keywords"))
            if (entry[1].Split(", ").Any(keyword => text.Contains($" {keyword} ", StringComparison.Ordinal))) return entry[0];
        return IsRude(message) ? "answer-rude"
            : string.IsNullOrWhiteSpace(words) ? "answer-emoji"
            : message.Contains('?') || (!message.Contains('!') && QuestionStart().IsMatch(words)) ? "answer-question"
            : "answer-other";
    }

    [GeneratedRegex("(?<= )(mum|mom|mother|dad|father|parent|gran|nan|grandma|grandmother|grandpa|grandad|granddad|grandfather|wife|husband"
        + "|girlfriend|boyfriend|son|daughter|baby|brother|sister|uncle|aunt|dog|cat)s?(?= )")]
    private static partial Regex Relative();

    /// <summary>The first words of a question, for players who leave out the question mark. "What a day" is none.</summary>
    [GeneratedRegex("^ (what(?! an? )|whats|which|who|whos|why|wheres|how (many|much|long|old|far|often|to)"
        + "|(when|where|how) (is|are|was|do|does|did|can|will)|(do|did|are|can|could|will|would|have) (you|u|i|we|they)"
        + "|(is|does|has) (it|this|there|the|anyone|anybody|someone|somebody)) ")]
    private static partial Regex QuestionStart();

    /// <summary>Returns the words in lower case without apostrophes, with a space between them and at both ends.</summary>
    static string SeparateWords(string text) => $" {string.Join(' ', Split(text.Replace("'", "").Replace("’", ""), char.IsLetterOrDigit))} ";

    /// <summary>Converts texts that look alike to the same form, as far as possible: lower case, Latin letters, no accents.</summary>
    static string Canonicalize(string text)
    {
        // Most messages are ASCII: skip the expensive part.
        var plain = Ascii.IsValid(text) ? text.ToLowerInvariant()
            : TextNormalizer.Normalize(string.Concat(text.EnumerateRunes()
                .Where(character => TextSanitizer.IsVisible(character) || Rune.IsWhiteSpace(character)).Select(ToLatin)));
        // Treat "l" as "i", because a capital I looks like a small L.
        return plain.Replace('l', 'i').Replace('|', 'i').Replace('@', 'a').Replace('v', 'u').Replace("ph", "f");
    }

    static string ToLatin(Rune character) => lookAlikes.Value.TryGetValue(character, out var latinCharacter) ? $"{latinCharacter}"
        : Array.Find(alphabets, alphabet => character.Value >= alphabet.First && character.Value <= alphabet.Last) is { First: > 0 } alphabet
            ? $"{(char)('a' + (character.Value - alphabet.First) % 26)}"
        : character.ToString();

    static IEnumerable<string> Split(string text, Func<char, bool> isWordCharacter) =>
        string.Concat(text.Select(character => isWordCharacter(character) ? char.ToLowerInvariant(character) : ' '))
            .Split(' ', StringSplitOptions.RemoveEmptyEntries);

    static HashSet<string> Read(string name) => TextResources.Read(name).Select(entry => Canonicalize(entry[0])).ToHashSet(StringComparer.Ordinal);
}
