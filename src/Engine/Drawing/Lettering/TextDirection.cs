namespace Trillium.Engine;

/// <summary>The reading direction. Numbers and punctuation are neutral.</summary>
enum TextDirection { Neutral, LeftToRight, RightToLeft }
