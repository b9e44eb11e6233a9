using System.Globalization;
using System.Numerics;
using Trillium.Engine;

namespace Trillium.SpecialWeek;

/// <summary>What burns or blooms along the road of a map, as far as the player has come; drawn in one go, for there are many.</summary>
sealed class RoadLights : Box
{
    readonly (Picture Picture, Rect Area)[] lights;

    /// <param name="day">The day to which the player has come, counted from 1.</param>
    public RoadLights(SpecialWeekArt art, int day) : base("road lights")
    {
        Anchor = Anchor.TopLeft;
        Pivot = default;
        lights = [.. Lines("light").Select(line => (
            Picture.Find($"holiday/road-{(line[4] <= day ? art.Road[(int)line[3]] : art.RoadOff)}"),
            new Rect(line[0] - line[2] / 2, line[1] - line[2] / 2, line[2], line[2])))];
    }

    /// <summary>Where the chests stand, the first day's first.</summary>
    public static Vector2[] Stops => [.. Lines("stop").Select(line => new Vector2(line[0], line[1]))];

    protected override void Draw(Painter painter)
    {
        foreach (var (picture, area) in lights) painter.Picture(picture, area, Tint);
    }

    /// <summary>The numbers behind all things of a kind, as they were measured on the drawn maps.</summary>
    static IEnumerable<float[]> Lines(string thing) =>
        from line in File.ReadLines(Path.Combine(Content.Folder, "art/holiday/road.tsv"))
        where line.StartsWith(thing, StringComparison.Ordinal)
        select line.Split('\t').Skip(1).Where(cell => cell.Length > 0).Select(cell => float.Parse(cell, CultureInfo.InvariantCulture)).ToArray();
}
