namespace Trillium.Engine;

/// <summary>A piece of a picture: the area that it fills, and the area of its pixels on the texture.</summary>
readonly record struct Slice(Rect Target, Rect Source);
