using System.Numerics;

namespace Trillium.Engine;

/// <summary>The mesh that all solids share: a box with rounded corners and a bevelled upper edge. <see cref="Solid.Size"/> does not stretch the
/// corners and the edge.</summary>
sealed class SolidMesh
{
    const float Radius = 0.2f, BevelSize = 0.07f;
    const int StepsPerCorner = 3, RingLength = 4 * (StepsPerCorner + 1);

    /// <summary>The triangles of the upper and the lower side, as indices into a ring of vertices. A fan of thin triangles would be slower.</summary>
    static readonly byte[] capTriangles =
    [
        0, 1, 3, 1, 2, 3, 4, 5, 7, 5, 6, 7, 8, 9, 11, 9, 10, 11, 12, 13, 15, 13, 14, 15,
        3, 4, 11, 3, 11, 12, 4, 7, 8, 4, 8, 11, 12, 15, 0, 12, 0, 3,
    ];

    public List<MeshVertex> Vertices { get; } = [];
    public List<ushort> Indices { get; } = [];

    /// <summary>A vertex, defined by its offset from a corner of the box.</summary>
    /// <param name="BoxCorner">1 or -1 for each axis.</param>
    public record struct MeshVertex(Vector3 BoxCorner, Vector3 Offset, Vector3 Normal);

    public SolidMesh()
    {
        int bottom = AddRing(-1, 0, 0, -90), foot = AddRing(-1, 0, 0, 0), edge = AddRing(1, -BevelSize, 0, 0), top = AddRing(1, 0, BevelSize, 90);
        foreach (var ringIndex in capTriangles) Indices.Add((ushort)(bottom + ringIndex));
        // The upper side needs the opposite winding order.
        foreach (var ringIndex in capTriangles.Reverse()) Indices.Add((ushort)(top + ringIndex));
        for (var i = 0; i < RingLength; i++)
        {
            var next = (i + 1) % RingLength;
            foreach (var index in (ReadOnlySpan<int>)[foot + i, edge + i, edge + next, foot + i, edge + next, foot + next,
                edge + i, top + i, top + next, edge + i, top + next, edge + next])
                Indices.Add((ushort)index);
        }
    }

    /// <summary>Adds a ring of vertices at the bottom (-1) or top (1) of the box. Returns the index of the first one.</summary>
    int AddRing(int cornerY, float offsetY, float inset, float normalAngle)
    {
        var (sin, cos) = MathF.SinCos(normalAngle * MathF.PI / 180);
        for (var i = 0; i < RingLength; i++)
        {
            var corner = i / (StepsPerCorner + 1);
            var (z, x) = MathF.SinCos((corner + i % (StepsPerCorner + 1) / (float)StepsPerCorner) * MathF.PI / 2);
            var boxCorner = new Vector3(corner is 0 or 3 ? 1 : -1, cornerY, corner < 2 ? 1 : -1);
            Vertices.Add(new(boxCorner, new(x * (Radius - inset) - boxCorner.X * Radius, offsetY, z * (Radius - inset) - boxCorner.Z * Radius),
                new(x * cos, sin, z * cos)));
        }
        return Vertices.Count - RingLength;
    }
}
