using System.Numerics;

namespace Trillium.Engine;

/// <summary>A smooth curve from where a thing stands through given points of the canvas, flown at an even speed.</summary>
sealed class Flight : Tween
{
    const int StepsBetweenPoints = 10;

    readonly Visual visual;
    readonly Vector2[] points;
    Vector2[] way = [];
    float[] lengths = [];

    public Flight(Visual visual, Vector2[] points, float seconds) : base(seconds)
    {
        this.visual = visual;
        this.points = points;
        Target = visual;
    }

    protected override void Begin()
    {
        Vector2[] stops = [visual.CanvasPosition, .. points];
        way = new Vector2[(stops.Length - 1) * StepsBetweenPoints + 1];
        lengths = new float[way.Length];
        for (var i = 0; i < way.Length; i++)
        {
            way[i] = On(stops, i / (float)StepsBetweenPoints);
            if (i > 0) lengths[i] = lengths[i - 1] + Vector2.Distance(way[i - 1], way[i]);
        }
    }

    protected override void Apply(float eased, float share)
    {
        var along = eased * lengths[^1];
        var i = 1;
        while (i < way.Length - 1 && lengths[i] < along) i++;
        var step = lengths[i] - lengths[i - 1];
        // An ease may overshoot: beyond the ends the last stretch goes straight on.
        visual.CanvasPosition = way[i - 1] + (step > 0 ? (way[i] - way[i - 1]) * ((along - lengths[i - 1]) / step) : default);
    }

    /// <summary>The Catmull-Rom curve through the stops; its ends are led on in a straight line.</summary>
    static Vector2 On(Vector2[] stops, float at)
    {
        var i = Math.Min((int)at, stops.Length - 2);
        var t = at - i;
        Vector2 from = stops[i], to = stops[i + 1];
        var before = i > 0 ? stops[i - 1] : from * 2 - to;
        var after = i + 2 < stops.Length ? stops[i + 2] : to * 2 - from;
        return 0.5f * (2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * (t * t)
            + (3 * from - before - 3 * to + after) * (t * t * t));
    }
}
