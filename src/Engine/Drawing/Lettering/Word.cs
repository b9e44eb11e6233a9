namespace Trillium.Engine;

/// <summary>Letters that stay together on a line. The spaces behind them count for its width, not for its ink.</summary>
readonly record struct Word(Range Letters, Range Characters, float Width, float Ink, float Size, bool IsRightToLeft, bool EndsLine);
