namespace Trillium.Engine;

/// <summary>A line of a text: its characters, its letters and its place. Its ink leaves out the spaces at its end.</summary>
record struct Line(int Start, int End, Range Letters, float Top, float Height, float Baseline, float Width, float Ink)
{
    public float Left { get; set; }
}
