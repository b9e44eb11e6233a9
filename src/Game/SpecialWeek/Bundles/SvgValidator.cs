using System.Globalization;
using System.Xml;

namespace Trillium.SpecialWeek;

/// <summary>Validates SVG files that do not come with the game. They may contain shapes and colours, but no references to other files. Gradients may
/// refer to each other, as drawing programs write them. Notes of these programs, which have another namespace, are not drawn.</summary>
static class SvgValidator
{
    const string SvgNamespace = "http://www.w3.org/2000/svg";
    const int MaxElements = 20_000, MaxDepth = 30;
    const float MaxViewBoxSize = 4096;

    static readonly HashSet<string> allowedElements =
        ["svg", "g", "defs", "title", "desc", "path", "rect", "circle", "ellipse", "line", "polyline", "polygon", "linearGradient",
            "radialGradient", "stop", "metadata"];

    /// <summary>Returns a description of the first error; null if the file is valid.</summary>
    public static string? FindError(string path)
    {
        using var reader = XmlReader.Create(path, new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null });
        var count = 0;
        try
        {
            while (reader.Read())
            {
                if (reader.NodeType != XmlNodeType.Element) continue;
                if (!allowedElements.Contains(reader.LocalName) && reader.NamespaceURI is "" or SvgNamespace)
                    return $"contains <{reader.LocalName}>, but can contain only shapes and gradients";
                if (++count == 1 && !HasValidSize(reader)) return $"needs a viewBox of at most {MaxViewBoxSize} units";
                if (count > MaxElements || reader.Depth > MaxDepth) return "has too many or too deeply nested elements";
                while (reader.MoveToNextAttribute())
                    if (IsExternalReference(reader.LocalName, reader.Value)) return "contains a link or refers to another file";
            }
            return count > 0 ? null : "is empty";
        }
        catch (XmlException error)
        {
            return File.ReadAllText(path).Contains("<!DOCTYPE", StringComparison.Ordinal) ? "must not contain <!DOCTYPE ...>: remove that"
                : "cannot be read: " + error.Message;
        }
    }

    static bool HasValidSize(XmlReader root) =>
        root.GetAttribute("viewBox")?.Split(' ') is [_, _, var width, var height] && IsSize(width) && IsSize(height);

    static bool IsSize(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var size) && size is > 0 and <= MaxViewBoxSize;

    /// <summary>Whether an attribute may refer to another file, with href or with url(...).</summary>
    static bool IsExternalReference(string name, string value) =>
        name == "href" ? !value.StartsWith('#')
            : value.Replace("url(#", "", StringComparison.Ordinal).Contains("url(", StringComparison.OrdinalIgnoreCase);
}
