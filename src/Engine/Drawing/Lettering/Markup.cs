using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Trillium.Engine;

/// <summary>Parses text with the tags &lt;br&gt;, &lt;color=#RRGGBB&gt; and &lt;size=120%&gt;. Other tags remain part of the text.</summary>
static partial class Markup
{
    public static (string Text, List<TextRun> Runs) Read(string markup)
    {
        var runs = new List<TextRun>();
        if (!markup.Contains('<')) return (markup, [new(0, markup.Length, null, 1)]);

        var text = new StringBuilder();
        var colors = new Stack<Color?>([null]);
        var sizes = new Stack<float>([1]);
        int position = 0, runStart = 0;
        foreach (Match tag in Tag().Matches(markup))
        {
            text.Append(markup, position, tag.Index - position);
            position = tag.Index + tag.Length;
            if (tag.Value.StartsWith("<br", StringComparison.OrdinalIgnoreCase))
            {
                text.Append('\n');
                continue;
            }
            EndRun();
            if (tag.Groups["color"] is { Success: true } color) colors.Push(color.Value);
            else if (tag.Groups["size"] is { Success: true } size) sizes.Push(float.Parse(size.ValueSpan, CultureInfo.InvariantCulture) / 100);
            else if (tag.Value.StartsWith("</c", StringComparison.OrdinalIgnoreCase) && colors.Count > 1) colors.Pop();
            else if (tag.Value.StartsWith("</s", StringComparison.OrdinalIgnoreCase) && sizes.Count > 1) sizes.Pop();
        }
        text.Append(markup, position, markup.Length - position);
        EndRun();
        return (text.ToString(), runs);

        void EndRun()
        {
            if (text.Length > runStart) runs.Add(new(runStart, text.Length, colors.Peek(), sizes.Peek()));
            runStart = text.Length;
        }
    }

    [GeneratedRegex(@"(?i)<br */?>|<color=(?<color>#[0-9a-f]{6}(?:[0-9a-f]{2})?)>|<size=(?<size>\d+(?:\.\d+)?)%>|</(?:color|size)>")]
    private static partial Regex Tag();
}
