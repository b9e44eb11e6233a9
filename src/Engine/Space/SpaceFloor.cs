using System.Numerics;

namespace Trillium.Engine;

/// <summary>What the solids of a space lie on: a level ground with unseen walls around it. Only here their shadows are seen.</summary>
/// <param name="Size">From left to right and from the player away.</param>
public sealed record SpaceFloor(Vector3 Middle, Vector2 Size);
