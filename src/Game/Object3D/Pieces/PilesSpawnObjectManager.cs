using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Drops the pieces into the tray at random positions, where they form a heap.</summary>
public sealed class PilesSpawnObjectManager(SpaceFloor tray) : SpawnObjectManager
{
    const float DropHeight = 7, PiecesPerSecond = 60;
    /// <summary>Minimum distance from the walls of the tray, and the distance that pieces move towards the player while they fall.</summary>
    const float Margin = 0.8f, FlightDistance = 2.2f;

    public override IEnumerator<Wait> ISpawnObjects(IReadOnlyList<DragableObject> pieces)
    {
        var random = Game.Current.Random;
        var clock = Game.Current.Clock;
        var startTime = clock.Game;
        for (var i = 0; i < pieces.Count; i++)
        {
            while (clock.Game - startTime < i / PiecesPerSecond) yield return Wait.Frame;
            var offset = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f)
                * (tray.Size - new Vector2(2 * Margin, 2 * Margin + FlightDistance))
                + new Vector2(0, FlightDistance / 2);
            var rotation = Rotations.FromDegrees((random.NextSingle() - 0.5f) * 30, 180 + (random.NextSingle() - 0.5f) * 60, 0);
            pieces[i].InitStep2(tray.Center + new Vector3(offset.X, DropHeight, offset.Y), rotation, Vector3.UnitY, scale: 1);
        }
    }
}
