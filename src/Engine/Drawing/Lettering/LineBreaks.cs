namespace Trillium.Engine;

/// <summary>Where the lines of a text end that may be this wide (0 = as wide as they like).</summary>
static class LineBreaks
{
    /// <summary>The first word of the next line.</summary>
    public static int After(ReadOnlySpan<Word> words, int first, float width)
    {
        var next = first;
        float line = 0;
        do line += words[next].Width;
        while (!words[next++].EndsLine && next < words.Length && (width == 0 || words[next].IsSpace || line + words[next].Width <= width));
        return next;
    }

    /// <summary>The least width that needs no more lines. Centred lines then are about equally long, and no word stands alone on the last.</summary>
    public static float Balance(ReadOnlySpan<Word> words, float width)
    {
        const float precise = 1;
        var lines = Count(words, width);
        if (width == 0 || lines == 1) return width;
        for (float tooNarrow = 0; width - tooNarrow > precise;)
        {
            var middle = (tooNarrow + width) / 2;
            if (Count(words, middle) > lines) tooNarrow = middle;
            else width = middle;
        }
        return width;
    }

    static int Count(ReadOnlySpan<Word> words, float width)
    {
        var lines = 0;
        for (var first = 0; first < words.Length; first = After(words, first, width)) lines++;
        return lines;
    }
}
