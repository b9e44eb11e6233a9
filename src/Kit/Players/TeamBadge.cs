using System.Globalization;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A team's badge. Its id is a number stored as text; an unknown id shows the first badge.</summary>
/// <param name="isLarge">Whether to use the detailed picture, for sizes of 130 units and more.</param>
public sealed class TeamBadge(string id = "0", bool isLarge = false) : Icon(PictureOf(id, isLarge))
{
    /// <summary>The id is the index in this list, so add new badges at the end.</summary>
    static readonly string[] pictureNames =
        ["fox", "owl", "bear", "rabbit", "hedgehog", "flower", "mushroom", "butterfly", "ladybird", "heart", "star", "crown"];

    /// <summary>The ids of all badges that a team can choose.</summary>
    public static IReadOnlyList<string> Ids { get; } = [.. pictureNames.Index().Select(name => name.Index.ToString(CultureInfo.InvariantCulture))];

    public string Id { set => Picture = Picture.Find(PictureOf(value, isLarge)); }

    static string PictureOf(string id, bool isLarge)
    {
        var isKnown = int.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number < pictureNames.Length;
        return $"{(isLarge ? "badges" : "teams")}/{pictureNames[isKnown ? number : 0]}";
    }
}
