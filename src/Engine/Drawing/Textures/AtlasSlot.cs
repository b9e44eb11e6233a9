namespace Trillium.Engine;

/// <summary>A place on an atlas, in pixels.</summary>
readonly record struct AtlasSlot(int X, int Y, int Width, int Height);
