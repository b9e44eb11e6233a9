using System.Text.RegularExpressions;
using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>Replaces rude words and phrases in players' texts with asterisks. Also detects unusual spellings, but only whole words.</summary>
public static partial class ProfanityFilter
{
    const int MaxPhraseLength = 3;

    /// <summary>Replaces each character of a rude word with an asterisk, so the text keeps its length.</summary>
    public static string ReplaceAll(string text)
    {
        // Begin with single words, so that no other word is masked together with them.
        for (var length = 1; length <= MaxPhraseLength && TextClassifier.IsRude(text); length++)
        {
            text = ReplacePhrases(text, WordRegex(), length);
            if (length == 1 && TextClassifier.IsRude(text)) text = ReplacePhrases(text, DisguisedWordRegex(), length);
        }
        return text;
    }

    /// <param name="length">Number of words in a phrase.</param>
    static string ReplacePhrases(string text, Regex wordRegex, int length)
    {
        var (words, masked) = (wordRegex.Matches(text), text.ToCharArray());
        for (var i = 0; i + length <= words.Count; i++)
        {
            var last = words[i + length - 1];
            if (!TextClassifier.IsRude(text[words[i].Index..(last.Index + last.Length)])) continue;
            foreach (var word in words.Skip(i).Take(length)) masked.AsSpan(word.Index, word.Length).Fill('*');
        }
        return new(masked);
    }

    /// <summary>Accents and invisible joiners are part of a word, and so are signs that can stand for a letter, such as circled letters.</summary>
    [GeneratedRegex(@"[@$]?[\p{L}\p{Nd}\p{M}\p{Cf}\p{So}\p{Cs}]+([@$!|]+[\p{L}\p{Nd}\p{M}\p{Cf}\p{So}\p{Cs}]+)*", RegexOptions.ExplicitCapture)]
    private static partial Regex WordRegex();

    /// <summary>Single letters with spaces or signs between them, or parts of a word with signs between them.</summary>
    [GeneratedRegex(@"(?<!\p{L})[\p{L}\p{Nd}]([\s._-]{1,3}[\p{L}\p{Nd}](?!\p{L})){2,}|[@$]?[\p{L}\p{Nd}\p{M}\p{Cf}]+([@$!|*+€._-]+[\p{L}\p{Nd}\p{M}\p{Cf}]+)+\*?",
        RegexOptions.ExplicitCapture)]
    private static partial Regex DisguisedWordRegex();
}
