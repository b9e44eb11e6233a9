using System.Numerics;

namespace Trillium.Engine;

/// <summary>One finger, or the left mouse button as finger 0, in canvas units.</summary>
public readonly record struct Finger(int Id, Vector2 Position, FingerPhase Phase);
