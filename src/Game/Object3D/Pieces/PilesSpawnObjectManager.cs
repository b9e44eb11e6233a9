using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Pours the pieces out over the tray, so that they lie as they fall.</summary>
public sealed class PilesSpawnObjectManager(SpaceFloor tray) : SpawnObjectManager
{
    const float Height = 7, PiecesASecond = 60;
    /// <summary>Pieces come this far from the walls at least. They fly towards the player, so that they start further away.</summary>
    const float Margin = 0.8f, Flight = 2.2f;

    public override IEnumerator<Wait> ISpawnObjects(IReadOnlyList<DragableObject> dragableObjects)
    {
        var dice = Game.Current.Random;
        var clock = Game.Current.Clock;
        var start = clock.Game;
        for (var i = 0; i < dragableObjects.Count; i++)
        {
            while (clock.Game - start < i / PiecesASecond) yield return Wait.Frame;
            var aside = new Vector2(dice.NextSingle() - 0.5f, dice.NextSingle() - 0.5f) * (tray.Size - new Vector2(2 * Margin, 2 * Margin + Flight))
                + new Vector2(0, Flight / 2);
            var turn = Turns.By((dice.NextSingle() - 0.5f) * 30, 180 + (dice.NextSingle() - 0.5f) * 60, 0);
            dragableObjects[i].InitStep2(tray.Middle + new Vector3(aside.X, Height, aside.Y), turn, Vector3.UnitY, ratio: 1);
        }
    }
}
