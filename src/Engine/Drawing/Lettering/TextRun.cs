namespace Trillium.Engine;

/// <summary>A stretch of text with a colour and size of its own.</summary>
readonly record struct TextRun(int Start, int End, Color? Color, float Scale);
