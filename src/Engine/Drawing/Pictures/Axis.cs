namespace Trillium.Engine;

/// <summary>How one axis of a picture lies in an area: both ends at one scale, the part from start to end stretched to fill what is left.</summary>
readonly record struct Axis(float Scale, float Start = float.MaxValue, float End = float.MaxValue, float MiddleScale = 0)
{
    public float Map(float at)
    {
        if (at <= Start) return at * Scale;
        return at < End
            ? Start * Scale + (at - Start) * MiddleScale
            : Start * Scale + (End - Start) * MiddleScale + (at - End) * Scale;
    }

    /// <summary>Lists the edges of the parts between two points that each have one scale.</summary>
    public int Cut(float from, float to, Span<float> edges)
    {
        var count = 0;
        edges[count++] = from;
        if (Start > from && Start < to) edges[count++] = Start;
        if (End > from && End < to) edges[count++] = End;
        edges[count++] = to;
        return count;
    }
}
