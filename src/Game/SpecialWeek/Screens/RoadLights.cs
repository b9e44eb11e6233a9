using System.Globalization;
using System.Numerics;
using Trillium.Engine;

namespace Trillium.SpecialWeek;

/// <summary>Lights or other decorations along the road on a feast's map, lit up to the day that the player has reached.</summary>
sealed class RoadLights : Box
{
    const float Interval = 0.04f;

    readonly Picture unlitPicture;
    readonly (Picture Picture, Rect Area, int Day)[] lights;
    int litCount;

    /// <param name="day">The day up to which the road is lit, counted from 1.</param>
    public RoadLights(SpecialWeekArt art, int day) : base("road lights")
    {
        Anchor = Anchor.TopLeft;
        Pivot = default;
        unlitPicture = Picture.Find($"holiday/road-{art.UnlitRoadSuffix}");
        lights = [.. ReadEntries("light").Select(entry => (
            Picture.Find($"holiday/road-{art.RoadSuffixes[(int)entry[3]]}"),
            new Rect(entry[0] - entry[2] / 2, entry[1] - entry[2] / 2, entry[2], entry[2]), (int)entry[4]))];
        litCount = CountLightsTo(day);
    }

    /// <summary>Positions of the chests on the road, in the order of the days.</summary>
    public static Vector2[] StopPositions => [.. ReadEntries("stop").Select(entry => new Vector2(entry[0], entry[1]))];

    /// <summary>Lights up the road, one light after the other, as far as the chest of a day. Days are counted from 1.</summary>
    public IEnumerator<Wait> LightTo(int day)
    {
        for (var targetCount = CountLightsTo(day); litCount < targetCount; litCount++) yield return Wait.Seconds(Interval);
    }

    protected override void Draw(Painter painter)
    {
        for (var i = 0; i < lights.Length; i++) painter.DrawPicture(i < litCount ? lights[i].Picture : unlitPicture, lights[i].Area, Tint);
    }

    int CountLightsTo(int day) => lights.Count(light => light.Day <= day);

    /// <summary>Reads the numbers in all lines of a kind. Lines of the kind "stop" contain a position on the map. Those of the kind "light" also
    /// contain a size, an index in <see cref="SpecialWeekArt.RoadSuffixes"/> and a day.</summary>
    static IEnumerable<float[]> ReadEntries(string kind) =>
        from line in File.ReadLines(Path.Combine(Content.Folder, "art/holiday/road.tsv"))
        where line.StartsWith(kind, StringComparison.Ordinal)
        select line.Split('\t').Skip(1).Where(cell => cell.Length > 0).Select(cell => float.Parse(cell, CultureInfo.InvariantCulture)).ToArray();
}
