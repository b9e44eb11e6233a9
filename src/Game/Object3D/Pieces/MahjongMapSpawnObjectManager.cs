using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Places the pieces in a layout.</summary>
/// <param name="cells">Positions, in the order in which they are filled.</param>
public sealed class MahjongMapSpawnObjectManager(IReadOnlyList<MahjongTileLogic> cells, SpaceFloor tray) : SpawnObjectManager
{
    /// <summary>Distance between adjacent pieces along each axis.</summary>
    static readonly Vector3 tileDistance = new(1.0878712f, 0.352064f, 1.2891985f);
    const float AppearSeconds = 0.2f, MaxRatio = 1.25f;
    /// <summary>Maximum distance of enlarged pieces from the middle of the tray towards the clock. High pieces look closer to the clock: this part of
    /// their height is added.</summary>
    const float MaxTopDistance = 5.8f, HeightFactor = 0.75f;

    /// <summary>Returns the positions of the pieces in the tray, and their scale, which depends on the size of the layout.</summary>
    public static (IReadOnlyList<Vector3> Positions, float Ratio) GetRealPositionMaps(IReadOnlyList<MahjongTileLogic> tiles, SpaceFloor tray)
    {
        if (tiles.Count == 0) return ([], 1);
        float left = tiles.Min(tile => tile.X), right = tiles.Max(tile => tile.X), near = tiles.Min(tile => tile.Z), far = tiles.Max(tile => tile.Z);
        var lowest = tiles.Min(tile => tile.Y);
        var layoutSize = new Vector2(right - left + 1, far - near + 1) * new Vector2(tileDistance.X, tileDistance.Z);
        var layoutCenter = new Vector3((left + right) / 2, lowest, (near + far) / 2);
        var topDistance = tiles.Max(tile => (tile.Z - layoutCenter.Z + 0.5f) * tileDistance.Z + (tile.Y - lowest) * tileDistance.Y * HeightFactor);
        var maxRatio = Math.Clamp(MaxTopDistance / topDistance, 1, MaxRatio);
        var ratio = MathF.Min(maxRatio, MathF.Min(tray.Size.X / layoutSize.X, tray.Size.Y / layoutSize.Y));
        var bottomCenter = tray.Center + new Vector3(0, tileDistance.Y * 0.6f * ratio, 0);
        var positions = tiles.Select(tile => (new Vector3(tile.X, tile.Y, tile.Z) - layoutCenter) * tileDistance * ratio + bottomCenter);
        return ([.. positions], ratio);
    }

    /// <summary>Lets the layers appear one after the other.</summary>
    public override IEnumerator<Wait> ISpawnObjects(IReadOnlyList<DragableObject> pieces)
    {
        var (positions, ratio) = GetRealPositionMaps(cells, tray);
        var (lastSoundLayer, maxDelay) = (-1, 0f);
        foreach (var (piece, position) in pieces.Zip(positions)) piece.InitStep2(position, Rotations.PictureUpright, heapUpDirection: null, ratio);
        foreach (var (piece, position, cell) in pieces.Zip(positions, cells))
        {
            // The second piece of a link appears together with the first.
            if (piece.Link?.DependentObject == piece) continue;
            var solid = piece.MovableSolid;
            solid.HasPhysics = false;
            solid.Scale = 0;
            var delay = MathF.Max(0, position.Y - positions[0].Y);
            maxDelay = MathF.Max(maxDelay, delay);
            solid.Scope.AfterReal(delay, () => Appear(solid, cell.Y));
        }
        yield return Wait.Seconds(maxDelay + AppearSeconds);

        void Appear(Solid solid, int layer)
        {
            solid.ScaleTo(1, AppearSeconds);
            solid.HasPhysics = true;
            if (layer <= lastSoundLayer) return;
            lastSoundLayer = layer;
            Sounds.I.Play("CrashBrick_BW.16999", step: layer);
        }
    }
}
