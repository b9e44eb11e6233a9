using System.Numerics;

namespace Trillium.Engine;

/// <summary>A corner on the window: its place in pixels, its point on the texture and its colour, premultiplied.</summary>
record struct Vertex(Vector2 Position, Vector2 Source, uint Color);
