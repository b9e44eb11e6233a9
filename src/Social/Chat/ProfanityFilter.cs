using System.Text.RegularExpressions;
using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>Replaces rude words in players' texts with asterisks. Also detects unusual spellings, but only whole words.</summary>
public static partial class ProfanityFilter
{
    /// <summary>Replaces each character of a rude word with an asterisk, so the text keeps its length.</summary>
    public static string ReplaceAll(string text) =>
        !TextClassifier.IsRude(text) ? text
        : WordRegex().Replace(text, word => TextClassifier.IsRude(word.Value) ? new('*', word.Length) : word.Value);

    /// <summary>Accents and invisible joiners are part of a word, and so are signs that can stand for a letter.</summary>
    [GeneratedRegex(@"[@$]?[\p{L}\p{Nd}\p{M}\p{Cf}]+([@$!|]+[\p{L}\p{Nd}\p{M}\p{Cf}]+)*", RegexOptions.ExplicitCapture)]
    private static partial Regex WordRegex();
}
