using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Svg.Skia;

namespace Trillium.Engine;

/// <summary>Loads SVG files, includes files referenced as images, and converts text to outlines in the game's fonts.</summary>
sealed partial class SvgReader
{
    const int MaxDepth = 8;
    static readonly XNamespace svg = "http://www.w3.org/2000/svg";
    int fileCount;

    /// <summary>Loads a file, or only the part with this id. The upper left corner of the viewBox becomes the origin.</summary>
    /// <param name="revealedPart">The id of a part to show even if it is hidden.</param>
    public static SKSvg Load(string path, string? part, string? revealedPart = null)
    {
        var root = new SvgReader().Read(path, part, depth: 0, revealedPart);
        // Drawing programs add a size, often in millimetres, which would scale the drawing. The game uses the units of the viewBox.
        root.SetAttributeValue("width", null);
        root.SetAttributeValue("height", null);
        var drawing = new SKSvg();
        drawing.FromSvg(root.ToString(SaveOptions.DisableFormatting));
        return drawing;
    }

    XElement Read(string path, string? part, int depth, string? revealedPart = null)
    {
        if (depth == MaxDepth) throw new FormatException($"{path} includes itself");
        var root = XElement.Load(path);
        if (revealedPart is not null) Reveal(root, revealedPart);
        if (part is not null) ShowOnly(root, part);
        PrefixIds(root, $"f{fileCount++}-");
        foreach (var image in root.Descendants(svg + "image").ToList()) IncludeImage(image, Path.GetDirectoryName(path)!, depth);
        foreach (var text in root.Descendants(svg + "text").ToList()) ConvertText(text);
        return root;
    }

    /// <summary>Shows a part that is hidden because it is another version of the back.</summary>
    static void Reveal(XElement root, string part)
    {
        var revealed = FindPart(root, part);
        if (revealed.Attribute("display") is not { } hidden) return;
        hidden.Remove();
        revealed.Remove();
        FindPart(root, "back").AddAfterSelf(revealed);
    }

    static XElement FindPart(XElement root, string id) => root.Descendants().First(element => element.Attribute("id")?.Value == id);

    /// <summary>Removes everything except the part and its parent elements. Referenced elements become definitions, which are not
    /// displayed.</summary>
    static void ShowOnly(XElement root, string part)
    {
        var usedIds = root.Descendants().Attributes()
            .SelectMany(attribute => ReferencePattern().Matches(attribute.Value)).Select(reference => reference.Value[1..]).ToHashSet();
        var shownPart = FindPart(root, part);
        shownPart.Attribute("display")?.Remove();
        foreach (var ancestor in shownPart.AncestorsAndSelf().TakeWhile(element => element != root).ToList())
        {
            var others = ancestor.Parent!.Elements().Where(element => element != ancestor).ToList();
            foreach (var other in others) other.Remove();
            ancestor.AddBeforeSelf(new XElement(svg + "defs", others.Where(other => other.DescendantsAndSelf().Any(IsUsed))));
        }

        bool IsUsed(XElement element) => element.Attribute("id") is { } id && usedIds.Contains(id.Value);
    }

    [GeneratedRegex(@"#[\w.-]+")]
    private static partial Regex ReferencePattern();

    /// <summary>Makes ids unique, because several files are combined.</summary>
    static void PrefixIds(XElement root, string prefix)
    {
        foreach (var attribute in root.DescendantsAndSelf().Attributes())
        {
            if (attribute.Name == "id") attribute.Value = prefix + attribute.Value;
            else if (attribute.Value.Contains("url(#")) attribute.Value = attribute.Value.Replace("url(#", "url(#" + prefix);
            else if (attribute.Name.LocalName == "href" && attribute.Value.StartsWith('#')) attribute.Value = "#" + prefix + attribute.Value[1..];
        }
    }

    void IncludeImage(XElement image, string folder, int depth)
    {
        var source = image.Attributes().First(attribute => attribute.Name.LocalName == "href").Value;
        var included = Read(Path.Combine(folder, source), null, depth + 1);
        var viewBox = included.Attribute("viewBox")!.Value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
            .Select(value => float.Parse(value, CultureInfo.InvariantCulture)).ToArray();
        float scaleX = GetNumber(image, "width", viewBox[2]) / viewBox[2], scaleY = GetNumber(image, "height", viewBox[3]) / viewBox[3];
        var transform = FormattableString.Invariant(
            $"translate({GetNumber(image, "x")} {GetNumber(image, "y")}) scale({scaleX} {scaleY}) translate({-viewBox[0]} {-viewBox[1]})");
        image.ReplaceWith(new XElement(svg + "g", image.Attribute("id"), image.Attribute("transform"), image.Attribute("opacity"),
            new XElement(svg + "g", new XAttribute("transform", transform), included.Nodes())));
    }

    static void ConvertText(XElement text)
    {
        var weight = text.Attribute("font-weight")?.Value switch
        {
            "400" or "normal" => FontWeight.SemiBold,
            "600" or "700" => FontWeight.Bold,
            _ => FontWeight.ExtraBold,
        };
        var size = GetNumber(text, "font-size", 40);
        var layout = new TextLayout(text.Value, new() { Weight = weight, Size = size }, hasMarkup: false);
        var shift = text.Attribute("text-anchor")?.Value switch { "middle" => 0.5f, "end" => 1, _ => 0 } * layout.Size.X;
        using var outline = layout.GetOutline(new(GetNumber(text, "x") - shift, GetNumber(text, "y") - layout.Baseline));
        var pathData = new XAttribute("d", outline.ToSvgPathData());

        var letters = new XElement(svg + "g", text.Attribute("id"), text.Attribute("transform"), text.Attribute("opacity"));
        if (text.Attribute("stroke") is { } stroke)
        {
            letters.Add(new XElement(svg + "path", pathData, new XAttribute("fill", stroke.Value), stroke,
                new XAttribute("stroke-width", GetNumber(text, "stroke-width", size * 0.2f)), new XAttribute("stroke-linejoin", "round")));
        }
        letters.Add(new XElement(svg + "path", pathData, text.Attribute("fill")));
        text.ReplaceWith(letters);
    }

    static float GetNumber(XElement element, string name, float defaultValue = 0) =>
        element.Attribute(name) is { } value ? float.Parse(value.Value, CultureInfo.InvariantCulture) : defaultValue;
}
