using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Svg.Skia;

namespace Trillium.Engine;

/// <summary>Reads an SVG file as our pictures are made: other files pulled in as images, text in the game's own lettering.</summary>
sealed partial class SvgReader
{
    const int DeepestNesting = 8;
    static readonly XNamespace svg = "http://www.w3.org/2000/svg";
    int files;

    /// <summary>The drawing with the viewBox's upper left corner at its origin; with the id of a part, only that part.</summary>
    public static SKSvg Load(string path, string? part)
    {
        var drawing = new SKSvg();
        drawing.FromSvg(new SvgReader().Read(path, part, depth: 0).ToString(SaveOptions.DisableFormatting));
        return drawing;
    }

    XElement Read(string path, string? part, int depth)
    {
        if (depth == DeepestNesting) throw new FormatException($"{path} pulls in itself");
        var root = XElement.Load(path);
        if (part is not null) ShowOnly(root, part);
        KeepIdsApart(root, $"f{files++}-");
        foreach (var image in root.Descendants(svg + "image").ToList()) PullIn(image, Path.GetDirectoryName(path)!, depth);
        foreach (var text in root.Descendants(svg + "text").ToList()) Letter(text);
        return root;
    }

    /// <summary>Leaves out all that stands beside the part, and beside what it stands in. What is referred to becomes a definition: it can be
    /// used but does not show. The part itself shows even where it is hidden in the whole, as another look of the same face is.</summary>
    static void ShowOnly(XElement root, string part)
    {
        var used = root.Descendants().Attributes()
            .SelectMany(attribute => References().Matches(attribute.Value)).Select(reference => reference.Value[1..]).ToHashSet();
        var shown = root.Descendants().First(element => element.Attribute("id")?.Value == part);
        shown.Attribute("display")?.Remove();
        foreach (var kept in shown.AncestorsAndSelf().TakeWhile(element => element != root).ToList())
        {
            var others = kept.Parent!.Elements().Where(element => element != kept).ToList();
            foreach (var other in others) other.Remove();
            kept.AddBeforeSelf(new XElement(svg + "defs", others.Where(other => other.DescendantsAndSelf().Any(IsUsed))));
        }

        bool IsUsed(XElement element) => element.Attribute("id") is { } id && used.Contains(id.Value);
    }

    [GeneratedRegex(@"#[\w.-]+")]
    private static partial Regex References();

    /// <summary>Files may use the same ids; once they are in one drawing, these must differ.</summary>
    static void KeepIdsApart(XElement root, string prefix)
    {
        foreach (var attribute in root.DescendantsAndSelf().Attributes())
        {
            if (attribute.Name == "id") attribute.Value = prefix + attribute.Value;
            else if (attribute.Value.Contains("url(#")) attribute.Value = attribute.Value.Replace("url(#", "url(#" + prefix);
            else if (attribute.Name.LocalName == "href" && attribute.Value.StartsWith('#')) attribute.Value = "#" + prefix + attribute.Value[1..];
        }
    }

    void PullIn(XElement image, string folder, int depth)
    {
        var source = image.Attributes().First(attribute => attribute.Name.LocalName == "href").Value;
        var part = Read(Path.Combine(folder, source), null, depth + 1);
        var box = part.Attribute("viewBox")!.Value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
            .Select(value => float.Parse(value, CultureInfo.InvariantCulture)).ToArray();
        float scaleX = Number(image, "width", box[2]) / box[2], scaleY = Number(image, "height", box[3]) / box[3];
        var place = FormattableString.Invariant(
            $"translate({Number(image, "x")} {Number(image, "y")}) scale({scaleX} {scaleY}) translate({-box[0]} {-box[1]})");
        image.ReplaceWith(new XElement(svg + "g", image.Attribute("id"), image.Attribute("transform"), image.Attribute("opacity"),
            new XElement(svg + "g", new XAttribute("transform", place), part.Nodes())));
    }

    static void Letter(XElement text)
    {
        var weight = text.Attribute("font-weight")?.Value switch
        {
            "400" or "normal" => FontWeight.SemiBold,
            "600" or "700" => FontWeight.Bold,
            _ => FontWeight.ExtraBold,
        };
        var size = Number(text, "font-size", 40);
        var layout = new TextLayout(text.Value, new() { Weight = weight, Size = size }, marked: false);
        var shift = text.Attribute("text-anchor")?.Value switch { "middle" => 0.5f, "end" => 1, _ => 0 } * layout.Size.X;
        using var outline = layout.Outline(new(Number(text, "x") - shift, Number(text, "y") - layout.Baseline));
        var shape = new XAttribute("d", outline.ToSvgPathData());

        var letters = new XElement(svg + "g", text.Attribute("id"), text.Attribute("transform"), text.Attribute("opacity"));
        if (text.Attribute("stroke") is { } stroke)
        {
            letters.Add(new XElement(svg + "path", shape, new XAttribute("fill", stroke.Value), stroke,
                new XAttribute("stroke-width", Number(text, "stroke-width", size * 0.2f)), new XAttribute("stroke-linejoin", "round")));
        }
        letters.Add(new XElement(svg + "path", shape, text.Attribute("fill")));
        text.ReplaceWith(letters);
    }

    static float Number(XElement element, string name, float otherwise = 0) =>
        element.Attribute(name) is { } value ? float.Parse(value.Value, CultureInfo.InvariantCulture) : otherwise;
}
