using System.Text.RegularExpressions;
using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>Masks rude words in players' texts. Detects only whole words, but in any spelling.</summary>
public static partial class ProfanityFilter
{
    /// <summary>Keeps the length of the text.</summary>
    public static string ReplaceAll(string text) =>
        Word().Replace(text, word => TextClassifier.IsRude(word.Value) ? new('*', word.Length) : word.Value);

    /// <summary>Accents and invisible joiners are part of a word.</summary>
    [GeneratedRegex(@"[\p{L}\p{Nd}\p{M}\p{Cf}]+")]
    private static partial Regex Word();
}
