using System.Globalization;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A team's badge, known by a number as text. Unknown ones show the first.</summary>
/// <param name="isLarge">For 130 units and more.</param>
public sealed class TeamBadge(string id = "0", bool isLarge = false) : Icon(PictureOf(id, isLarge))
{
    static readonly string[] names =
        ["fox", "owl", "bear", "rabbit", "hedgehog", "flower", "mushroom", "butterfly", "ladybird", "heart", "star", "crown"];

    /// <summary>All that one can choose.</summary>
    public static IReadOnlyList<string> Ids { get; } = [.. names.Index().Select(name => name.Index.ToString(CultureInfo.InvariantCulture))];

    public string Id { set => Picture = Picture.Find(PictureOf(value, isLarge)); }

    static string PictureOf(string id, bool isLarge)
    {
        var isKnown = int.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number < names.Length;
        return $"{(isLarge ? "badges" : "teams")}/{names[isKnown ? number : 0]}";
    }
}
