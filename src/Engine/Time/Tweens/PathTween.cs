using System.Numerics;

namespace Trillium.Engine;

/// <summary>Moves a visual along a smooth curve through points of the canvas. With <see cref="Ease.Linear"/>, its speed is constant.</summary>
sealed class PathTween : Tween
{
    const int StepsBetweenPoints = 10;

    readonly Visual visual;
    readonly Vector2[] points;
    Vector2[] path = [];
    float[] distances = [];

    public PathTween(Visual visual, Vector2[] points, float seconds) : base(seconds)
    {
        this.visual = visual;
        this.points = points;
        Target = visual;
    }

    protected override void Begin()
    {
        Vector2[] stops = [visual.CanvasPosition, .. points];
        path = new Vector2[(stops.Length - 1) * StepsBetweenPoints + 1];
        distances = new float[path.Length];
        for (var i = 0; i < path.Length; i++)
        {
            path[i] = GetPoint(stops, i / (float)StepsBetweenPoints);
            if (i > 0) distances[i] = distances[i - 1] + Vector2.Distance(path[i - 1], path[i]);
        }
    }

    protected override void Apply(float eased, float progress)
    {
        var distance = eased * distances[^1];
        var i = 1;
        while (i < path.Length - 1 && distances[i] < distance) i++;
        var stepLength = distances[i] - distances[i - 1];
        // An ease can go below 0 and above 1: the movement then continues in a straight line.
        visual.CanvasPosition = path[i - 1] + (stepLength > 0 ? (path[i] - path[i - 1]) * ((distance - distances[i - 1]) / stepLength) : default);
    }

    /// <summary>Returns a point of the Catmull-Rom curve through the stops.</summary>
    static Vector2 GetPoint(Vector2[] stops, float position)
    {
        var i = Math.Min((int)position, stops.Length - 2);
        var t = position - i;
        Vector2 from = stops[i], to = stops[i + 1];
        var before = i > 0 ? stops[i - 1] : from * 2 - to;
        var after = i + 2 < stops.Length ? stops[i + 2] : to * 2 - from;
        return 0.5f * (2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * (t * t)
            + (3 * from - before - 3 * to + after) * (t * t * t));
    }
}
