using System.Numerics;

namespace Trillium.Engine;

/// <summary>A corner on the screen: its pixel, its point on the texture and its colour, premultiplied.</summary>
record struct Vertex(Vector2 Position, Vector2 Source, uint Color);
