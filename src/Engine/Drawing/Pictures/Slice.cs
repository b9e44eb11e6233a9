namespace Trillium.Engine;

/// <summary>A piece of a picture: its place in the area, and where its pixels lie on the sheet.</summary>
readonly record struct Slice(Rect Place, Rect Source);
