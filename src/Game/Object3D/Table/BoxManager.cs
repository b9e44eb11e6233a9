using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Calculates the positions of the slots in the holder.</summary>
sealed class BoxManager(SpaceCamera camera)
{
    /// <summary>Coordinates in the picture of the table: X of the first and the last slot while there is no extra slot, and Y of all slots.</summary>
    const float Left = 119, Right = 959, Y = 1508;
    /// <summary>Height at which pieces lie in the holder, and their scale compared with those in a heap while the holder has its usual number of
    /// slots.</summary>
    const float Height = 0.3f, PieceScale = 0.9f;

    /// <summary>Number of slots.</summary>
    public int Count { get; set; } = DockSize.Default;

    /// <summary>Scale of the pieces in the holder.</summary>
    public float OriginScale => PieceScale * DockSize.Default / Count;

    /// <summary>Returns the centre of a slot on the table.</summary>
    public Vector3 GetPosition(int slot) => camera.ToSpace(GetPicturePosition(slot, Count) - new Vector2(0, camera.Lift), Height);

    /// <summary>Returns the centre of a slot in the picture of the table.</summary>
    public static Vector2 GetPicturePosition(int slot, int count) => new((Left + Right) / 2 + (slot - (count - 1) / 2f) * GetPictureWidth(count), Y);

    /// <summary>Returns the width of a slot in the picture of the table.</summary>
    public static float GetPictureWidth(int count) => (Right - Left) / (DockSize.Default - 1) * DockSize.Default / count;
}
