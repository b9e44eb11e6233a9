using System.Numerics;

namespace Trillium.Engine;

/// <summary>A corner of a quad: its position in pixels, its point on the texture and its premultiplied colour.</summary>
record struct Vertex(Vector2 Position, Vector2 Source, uint Color);
