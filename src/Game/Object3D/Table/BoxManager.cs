using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The row of places in the holder. With one more they move together.</summary>
sealed class BoxManager(SpaceCamera camera)
{
    /// <summary>Where the first and the last place lie on the table's picture.</summary>
    const float Left = 119, Right = 959, Y = 1508;
    /// <summary>Pieces there lie this high, and are so much smaller than on the table.</summary>
    const float Height = 0.3f, PieceScale = 0.9f;

    public int Count { get; set; } = DockSize.Usual;

    public float OriginScale => PieceScale * DockSize.Usual / Count;

    /// <summary>The middle of a place; the row goes on beyond its end.</summary>
    public Vector3 GetPosition(int box)
    {
        var width = (Right - Left) / (DockSize.Usual - 1) * DockSize.Usual / Count;
        return camera.ToSpace(new((Left + Right) / 2 + (box - (Count - 1) / 2f) * width, Y - camera.Lift), Height);
    }
}
