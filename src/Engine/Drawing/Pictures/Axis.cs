namespace Trillium.Engine;

/// <summary>Maps one axis of a picture to an area. The part from start to end has a scale of its own.</summary>
readonly record struct Axis(float Scale, float Start = float.MaxValue, float End = float.MaxValue, float MiddleScale = 0)
{
    public float Map(float position)
    {
        if (position <= Start) return position * Scale;
        return position < End
            ? Start * Scale + (position - Start) * MiddleScale
            : Start * Scale + (End - Start) * MiddleScale + (position - End) * Scale;
    }

    /// <summary>Splits a range where the scale changes. Returns the number of edges.</summary>
    public int Split(float from, float to, Span<float> edges)
    {
        var count = 0;
        edges[count++] = from;
        if (Start > from && Start < to) edges[count++] = Start;
        if (End > from && End < to) edges[count++] = End;
        edges[count++] = to;
        return count;
    }
}
