using System.Globalization;
using System.Xml;

namespace Trillium.SpecialWeek;

/// <summary>What a drawing from elsewhere may consist of: shapes and their colours. It must not lead to other files, nor to itself.</summary>
static class PlainDrawing
{
    const int MostElements = 20_000, Deepest = 30;
    const float Largest = 4096;

    static readonly HashSet<string> elements =
        ["svg", "g", "defs", "title", "desc", "path", "rect", "circle", "ellipse", "line", "polyline", "polygon", "linearGradient",
            "radialGradient", "stop"];

    /// <summary>Null for one that can be shown.</summary>
    public static string? FindFault(string path)
    {
        using var reader = XmlReader.Create(path, new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null });
        var count = 0;
        try
        {
            while (reader.Read())
            {
                if (reader.NodeType != XmlNodeType.Element) continue;
                if (!elements.Contains(reader.LocalName)) return $"holds <{reader.LocalName}>";
                if (++count == 1 && !HasSize(reader)) return "has no viewBox, or another size beside it";
                if (count > MostElements || reader.Depth > Deepest) return "is too intricate";
                while (reader.MoveToNextAttribute())
                    if (reader.LocalName == "href" || LeadsOut(reader.Value)) return "refers to something else";
            }
            return count > 0 ? null : "is empty";
        }
        catch (XmlException error)
        {
            return "cannot be read: " + error.Message;
        }
    }

    static bool HasSize(XmlReader root) => root.GetAttribute("width") is null && root.GetAttribute("height") is null
        && root.GetAttribute("viewBox")?.Split(' ') is [_, _, var width, var height] && IsSize(width) && IsSize(height);

    static bool IsSize(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var size) && size is > 0 and <= Largest;

    /// <summary>Colours of the drawing's own may be used.</summary>
    static bool LeadsOut(string value) =>
        value.Contains("url(", StringComparison.OrdinalIgnoreCase) && !value.StartsWith("url(#", StringComparison.Ordinal);
}
