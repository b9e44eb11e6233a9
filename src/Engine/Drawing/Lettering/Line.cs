namespace Trillium.Engine;

/// <summary>A line of text. The visible width excludes spaces at the end.</summary>
record struct Line(int Start, int End, Range LetterRange, float Top, float Height, float Baseline, float VisibleWidth)
{
    public float Left { get; set; }
}
