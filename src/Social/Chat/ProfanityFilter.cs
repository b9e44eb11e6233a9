using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Masks rude words in what players write. Only whole words count, however they are written.</summary>
public sealed class ProfanityFilter
{
    const char Mask = '*';

    readonly HashSet<string> words = new(
        Content.Text("masked-words").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries),
        StringComparer.OrdinalIgnoreCase);

    public static ProfanityFilter I => Game.Current.Get(() => new ProfanityFilter());

    public bool Contains(string text) => ReplaceAll(text) != text;

    /// <summary>As long as the text was.</summary>
    public string ReplaceAll(string text)
    {
        var masked = text.ToCharArray();
        var listed = words.GetAlternateLookup<ReadOnlySpan<char>>();
        for (int start = 0, end; start < text.Length; start = end + 1)
        {
            for (end = start; end < text.Length && char.IsLetterOrDigit(text[end]);) end++;
            if (listed.Contains(text.AsSpan(start, end - start))) masked.AsSpan(start, end - start).Fill(Mask);
        }
        return new(masked);
    }
}
