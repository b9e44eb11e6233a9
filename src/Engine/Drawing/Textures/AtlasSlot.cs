namespace Trillium.Engine;

/// <summary>An area of an atlas, in pixels.</summary>
readonly record struct AtlasSlot(int X, int Y, int Width, int Height);
