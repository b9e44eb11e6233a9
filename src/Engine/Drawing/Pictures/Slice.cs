namespace Trillium.Engine;

/// <summary>A piece of a picture: its position in the area, and that of its pixels on the texture.</summary>
readonly record struct Slice(Rect Target, Rect Source);
