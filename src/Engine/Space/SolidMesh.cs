using System.Numerics;

namespace Trillium.Engine;

/// <summary>The form of all solids: a box with round corners and a soft upper edge, which keep their size however large the box is.</summary>
sealed class SolidMesh
{
    const float Round = 0.2f, Edge = 0.07f;
    const int Steps = 3, Around = 4 * (Steps + 1);

    /// <summary>The triangles of a lid, by their places on its ring. Those of a fan are long and thin, and take longer to draw.</summary>
    static readonly byte[] lid =
    [
        0, 1, 3, 1, 2, 3, 4, 5, 7, 5, 6, 7, 8, 9, 11, 9, 10, 11, 12, 13, 15, 13, 14, 15,
        3, 4, 11, 3, 11, 12, 4, 7, 8, 4, 8, 11, 12, 15, 0, 12, 0, 3,
    ];

    public List<Corner> Corners { get; } = [];
    public List<ushort> Indices { get; } = [];

    /// <summary>It lies this far from a corner of the box.</summary>
    /// <param name="Side">That corner: 1 or -1 along each axis.</param>
    public record struct Corner(Vector3 Side, Vector3 Offset, Vector3 Normal);

    public SolidMesh()
    {
        int bottom = Ring(-1, 0, 0, -90), foot = Ring(-1, 0, 0, 0), edge = Ring(1, -Edge, 0, 0), top = Ring(1, 0, Edge, 90);
        foreach (var place in lid) Indices.Add((ushort)(bottom + place));
        // Seen from the other side, they run the other way.
        foreach (var place in lid.Reverse()) Indices.Add((ushort)(top + place));
        for (var i = 0; i < Around; i++)
        {
            var next = (i + 1) % Around;
            foreach (var index in (ReadOnlySpan<int>)[foot + i, edge + i, edge + next, foot + i, edge + next, foot + next,
                edge + i, top + i, top + next, edge + i, top + next, edge + next])
                Indices.Add((ushort)index);
        }
    }

    /// <summary>Adds the corners around the box below (-1) or above (1), so far within its outline, facing up by this angle.</summary>
    int Ring(int side, float height, float inset, float up)
    {
        var (sin, cos) = MathF.SinCos(up * MathF.PI / 180);
        for (var i = 0; i < Around; i++)
        {
            var corner = i / (Steps + 1);
            var (z, x) = MathF.SinCos((corner + i % (Steps + 1) / (float)Steps) * MathF.PI / 2);
            var around = new Vector3(corner is 0 or 3 ? 1 : -1, side, corner < 2 ? 1 : -1);
            Corners.Add(new(around, new(x * (Round - inset) - around.X * Round, height, z * (Round - inset) - around.Z * Round),
                new(x * cos, sin, z * cos)));
        }
        return Corners.Count - Around;
    }
}
