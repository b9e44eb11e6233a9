using System.Numerics;

namespace Trillium.Engine;

/// <summary>The state of one finger, or of the mouse as finger 0. The position is in canvas units.</summary>
public readonly record struct Finger(int Id, Vector2 Position, FingerPhase Phase);
