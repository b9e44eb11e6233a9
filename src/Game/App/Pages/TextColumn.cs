using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>A long text. Each line is a paragraph; headings start with "# ".</summary>
public sealed class TextColumn : Row
{
    static readonly TextStyle headingStyle = Look.Text with { Weight = FontWeight.ExtraBold, Size = 44, Top = Look.Leaf.Mid };
    static readonly TextStyle paragraphStyle = Look.Text with { Weight = FontWeight.SemiBold, Size = 38, LineHeight = 1.35f };

    public TextColumn(string text, float width) : base("text")
    {
        IsVertical = true;
        Gap = 22;
        foreach (var line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var isHeading = line.StartsWith("# ", StringComparison.Ordinal);
            if (isHeading && Children.Count > 0) Add(new Box());
            Add(new Label(isHeading ? line[2..] : line, isHeading ? headingStyle : paragraphStyle)
            {
                Width = width, Wraps = true, AutoSize = true, Align = TextAlign.Left,
            });
        }
    }
}
