using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Lets the tiles fly in layer by layer, the lowest layer first, each from another side.</summary>
public sealed class LayerFlight : Tween
{
    const float LayerTime = 0.5f, MaxInterval = 0.35f, MaxTime = 1.6f;

    /// <summary>Offsets that move any tile off the screen.</summary>
    static readonly Vector2[] startOffsets = [new(1100, 0), new(0, -1400), new(-1100, 0), new(0, 1750)];

    readonly IReadOnlyList<TileBehavior> tiles;
    readonly Vector2[] positions;
    readonly int deepest;
    readonly float interval;

    public LayerFlight(IReadOnlyList<TileBehavior> tiles) : base(LayerTime)
    {
        this.tiles = tiles;
        positions = [.. tiles.Select(tile => tile.Position)];
        deepest = tiles.Max(tile => tile.ElementPosition.LayerId);
        var highest = tiles.Max(GetHeight);
        interval = MathF.Min(MaxInterval, (MaxTime - LayerTime) / Math.Max(1, highest));
        Length += highest * interval;
        foreach (var tile in tiles)
        {
            // Keep it bright until the first tile covers it.
            tile.Face.KillTweens();
            tile.KillTweens();
            if (!tile.IsUncovered) tile.Darken(tile.CoveredBy.Select(GetStartTime).DefaultIfEmpty().Min() + LayerTime / 2);
        }
        Apply(0, 0);
    }

    protected override void Apply(float eased, float share)
    {
        var now = (float)(share * Length);
        for (var i = 0; i < tiles.Count; i++)
        {
            var left = 1 - Ease.OutCubic.At(Math.Clamp((now - GetStartTime(tiles[i])) / LayerTime, 0, 1));
            if (tiles[i].IsOnBoard) tiles[i].Position = positions[i] + left * startOffsets[GetHeight(tiles[i]) % startOffsets.Length];
        }
    }

    /// <summary>Layers between the tile and the ground.</summary>
    int GetHeight(TileBehavior tile) => deepest - tile.ElementPosition.LayerId;

    float GetStartTime(TileBehavior tile) => GetHeight(tile) * interval;
}
