using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Trillium.Engine;

/// <summary>Text and what its tags ask for: &lt;br&gt;, &lt;color=#RRGGBB&gt; and &lt;size=120%&gt; up to their closing tags.
/// Others stay as they are written.</summary>
static partial class Markup
{
    public static (string Text, List<TextRun> Passages) Read(string marked)
    {
        var passages = new List<TextRun>();
        if (!marked.Contains('<')) return (marked, [new(0, marked.Length, null, 1)]);

        var text = new StringBuilder();
        var colors = new Stack<Color?>([null]);
        var sizes = new Stack<float>([1]);
        int read = 0, start = 0;
        foreach (Match tag in Tag().Matches(marked))
        {
            text.Append(marked, read, tag.Index - read);
            read = tag.Index + tag.Length;
            if (tag.Value.StartsWith("<br", StringComparison.OrdinalIgnoreCase))
            {
                text.Append('\n');
                continue;
            }
            End();
            if (tag.Groups["color"] is { Success: true } color) colors.Push(color.Value);
            else if (tag.Groups["size"] is { Success: true } size) sizes.Push(float.Parse(size.ValueSpan, CultureInfo.InvariantCulture) / 100);
            else if (tag.Value.StartsWith("</c", StringComparison.OrdinalIgnoreCase) && colors.Count > 1) colors.Pop();
            else if (tag.Value.StartsWith("</s", StringComparison.OrdinalIgnoreCase) && sizes.Count > 1) sizes.Pop();
        }
        text.Append(marked, read, marked.Length - read);
        End();
        return (text.ToString(), passages);

        void End()
        {
            if (text.Length > start) passages.Add(new(start, text.Length, colors.Peek(), sizes.Peek()));
            start = text.Length;
        }
    }

    [GeneratedRegex(@"(?i)<br */?>|<color=(?<color>#[0-9a-f]{6}(?:[0-9a-f]{2})?)>|<size=(?<size>\d+(?:\.\d+)?)%>|</(?:color|size)>")]
    private static partial Regex Tag();
}
