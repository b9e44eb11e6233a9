using System.Globalization;
using System.Numerics;
using Trillium.Engine;

namespace Trillium.SpecialWeek;

/// <summary>Lights or flowers along the road of a map, lit up to the player's position. A single node draws them, because there are many.</summary>
sealed class RoadLights : Box
{
    const float Interval = 0.04f;

    readonly Picture off;
    readonly (Picture Picture, Rect Area, int Day)[] lights;
    int litCount;

    /// <param name="day">The day that the player has reached, counted from 1.</param>
    public RoadLights(SpecialWeekArt art, int day) : base("road lights")
    {
        Anchor = Anchor.TopLeft;
        Pivot = default;
        off = Picture.Find($"holiday/road-{art.RoadOff}");
        lights = [.. ReadEntries("light").Select(line => (
            Picture.Find($"holiday/road-{art.Road[(int)line[3]]}"),
            new Rect(line[0] - line[2] / 2, line[1] - line[2] / 2, line[2], line[2]), (int)line[4]))];
        litCount = CountTo(day);
    }

    /// <summary>Positions of the chests, by day.</summary>
    public static Vector2[] Stops => [.. ReadEntries("stop").Select(line => new Vector2(line[0], line[1]))];

    /// <summary>Lights them one by one up to this day.</summary>
    public IEnumerator<Wait> LightTo(int day)
    {
        for (var last = CountTo(day); litCount < last; litCount++) yield return Wait.Seconds(Interval);
    }

    protected override void Draw(Painter painter)
    {
        for (var i = 0; i < lights.Length; i++) painter.DrawPicture(i < litCount ? lights[i].Picture : off, lights[i].Area, Tint);
    }

    int CountTo(int day) => lights.Count(light => light.Day <= day);

    /// <summary>Reads the numbers of all entries of a kind. They were measured on the drawn maps.</summary>
    static IEnumerable<float[]> ReadEntries(string kind) =>
        from line in File.ReadLines(Path.Combine(Content.Folder, "art/holiday/road.tsv"))
        where line.StartsWith(kind, StringComparison.Ordinal)
        select line.Split('\t').Skip(1).Where(cell => cell.Length > 0).Select(cell => float.Parse(cell, CultureInfo.InvariantCulture)).ToArray();
}
