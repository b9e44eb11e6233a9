using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Lets the tiles of a level fly in layer by layer, the lowest layer first.</summary>
public sealed class LayerFlight : Tween
{
    const float LayerTime = 0.5f, MaxInterval = 0.35f, MaxTime = 1.6f;

    /// <summary>Offsets from a tile's cell to the point from which the tile flies in. The layers use them in turn.</summary>
    static readonly Vector2[] startOffsets = [new(1100, 0), new(0, -1400), new(-1100, 0), new(0, 1750)];

    readonly IReadOnlyList<TileBehavior> tiles;
    readonly Vector2[] finalPositions;
    readonly int bottomLayerId;
    readonly float layerInterval;

    public LayerFlight(IReadOnlyList<TileBehavior> tiles) : base(LayerTime)
    {
        this.tiles = tiles;
        finalPositions = [.. tiles.Select(tile => tile.Position)];
        bottomLayerId = tiles.Max(tile => tile.ElementPosition.LayerId);
        var maxLayersBelow = tiles.Max(GetLayersBelow);
        layerInterval = MathF.Min(MaxInterval, (MaxTime - LayerTime) / Math.Max(1, maxLayersBelow));
        Length += maxLayersBelow * layerInterval;
        foreach (var tile in tiles)
        {
            // Keep a covered tile bright until the first tile above it arrives.
            tile.Face.Reset();
            tile.KillTweens();
            tile.Light = Color.White;
            if (!tile.IsUncovered) tile.Darken(tile.CoveredBy.Select(GetStartTime).DefaultIfEmpty().Min() + LayerTime / 2);
        }
        Apply(0, 0);
    }

    protected override void Apply(float eased, float progress)
    {
        var elapsed = (float)(progress * Length);
        for (var i = 0; i < tiles.Count; i++)
        {
            var remaining = 1 - Ease.OutCubic.At(Math.Clamp((elapsed - GetStartTime(tiles[i])) / LayerTime, 0, 1));
            if (tiles[i].IsOnBoard) tiles[i].Position = finalPositions[i] + remaining * startOffsets[GetLayersBelow(tiles[i]) % startOffsets.Length];
        }
    }

    /// <summary>Returns the number of layers below the tile's layer.</summary>
    int GetLayersBelow(TileBehavior tile) => bottomLayerId - tile.ElementPosition.LayerId;

    float GetStartTime(TileBehavior tile) => GetLayersBelow(tile) * layerInterval;
}
