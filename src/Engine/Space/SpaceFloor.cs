using System.Numerics;

namespace Trillium.Engine;

/// <summary>The floor of a space, with invisible walls around it.</summary>
/// <param name="Size">Width, and depth away from the player.</param>
public sealed record SpaceFloor(Vector3 Center, Vector2 Size);
