namespace Trillium.Engine;

/// <summary>Breaks text into lines of a maximum width. A width of 0 means unlimited.</summary>
static class LineBreaks
{
    /// <summary>Returns the index of the first word of the next line.</summary>
    public static int FindNextLine(ReadOnlySpan<Word> words, int first, float width)
    {
        var next = first;
        float lineWidth = 0;
        do lineWidth += words[next].Width;
        while (!words[next++].BreaksLine && next < words.Length && (width == 0 || words[next].IsSpace || lineWidth + words[next].Width <= width));
        return next;
    }

    /// <summary>Returns a width that gives centred lines a similar length, without additional lines.</summary>
    public static float GetBalancedWidth(ReadOnlySpan<Word> words, float width)
    {
        const float precision = 1;
        var lines = CountLines(words, width);
        if (width == 0 || lines == 1) return width;
        for (float tooNarrow = 0; width - tooNarrow > precision;)
        {
            var middle = (tooNarrow + width) / 2;
            if (CountLines(words, middle) > lines) tooNarrow = middle;
            else width = middle;
        }
        return width;
    }

    static int CountLines(ReadOnlySpan<Word> words, float width)
    {
        var lines = 0;
        for (var first = 0; first < words.Length; first = FindNextLine(words, first, width)) lines++;
        return lines;
    }
}
