using System.Text.RegularExpressions;
using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>Masks rude words in what players write. Only whole words count, however they are written.</summary>
public static partial class ProfanityFilter
{
    /// <summary>As long as the text was.</summary>
    public static string ReplaceAll(string text) =>
        Word().Replace(text, word => Words.IsRude(word.Value) ? new('*', word.Length) : word.Value);

    /// <summary>Accents and invisible joiners end no word.</summary>
    [GeneratedRegex(@"[\p{L}\p{Nd}\p{M}\p{Cf}]+")]
    private static partial Regex Word();
}
