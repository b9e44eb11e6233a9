namespace Trillium.Engine;

/// <summary>A piece of a picture: the area that it fills, and its area on the atlas, as fractions of the atlas's size.</summary>
readonly record struct Slice(Rect Target, Rect Source);
