namespace Trillium.Engine;

/// <summary>A place on a sheet, in pixels.</summary>
readonly record struct Spot(int X, int Y, int Width);
