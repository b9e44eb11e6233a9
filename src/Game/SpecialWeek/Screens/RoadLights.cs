using System.Globalization;
using System.Numerics;
using Trillium.Engine;

namespace Trillium.SpecialWeek;

/// <summary>What burns or blooms along the road of a map, as far as the player has come; drawn in one go, for there are many.</summary>
sealed class RoadLights : Box
{
    const float Between = 0.04f;

    readonly Picture off;
    readonly (Picture Picture, Rect Area, int Day)[] lights;
    int burning;

    /// <param name="day">The day to which the player has come, counted from 1.</param>
    public RoadLights(SpecialWeekArt art, int day) : base("road lights")
    {
        Anchor = Anchor.TopLeft;
        Pivot = default;
        off = Picture.Find($"holiday/road-{art.RoadOff}");
        lights = [.. Lines("light").Select(line => (
            Picture.Find($"holiday/road-{art.Road[(int)line[3]]}"),
            new Rect(line[0] - line[2] / 2, line[1] - line[2] / 2, line[2], line[2]), (int)line[4]))];
        burning = CountTo(day);
    }

    /// <summary>Where the chests stand, the first day's first.</summary>
    public static Vector2[] Stops => [.. Lines("stop").Select(line => new Vector2(line[0], line[1]))];

    /// <summary>Lights them one by one on the way to a day.</summary>
    public IEnumerator<Wait> LightTo(int day)
    {
        for (var last = CountTo(day); burning < last; burning++) yield return Wait.Seconds(Between);
    }

    protected override void Draw(Painter painter)
    {
        for (var i = 0; i < lights.Length; i++) painter.Picture(i < burning ? lights[i].Picture : off, lights[i].Area, Tint);
    }

    int CountTo(int day) => lights.Count(light => light.Day <= day);

    /// <summary>The numbers behind all things of a kind, as they were measured on the drawn maps.</summary>
    static IEnumerable<float[]> Lines(string thing) =>
        from line in File.ReadLines(Path.Combine(Content.Folder, "art/holiday/road.tsv"))
        where line.StartsWith(thing, StringComparison.Ordinal)
        select line.Split('\t').Skip(1).Where(cell => cell.Length > 0).Select(cell => float.Parse(cell, CultureInfo.InvariantCulture)).ToArray();
}
