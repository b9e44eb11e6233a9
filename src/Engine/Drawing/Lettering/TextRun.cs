namespace Trillium.Engine;

/// <summary>A part of a text with the same colour and size.</summary>
readonly record struct TextRun(int Start, int End, Color? Color, float Scale);
