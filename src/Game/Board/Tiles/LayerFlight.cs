using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Brings a board layer by layer: the deepest flies in first, and each from another side.</summary>
public sealed class LayerFlight : Tween
{
    const float Each = 0.5f, LongestPause = 0.35f, Longest = 1.6f;

    /// <summary>Out of sight, wherever on the board a tile belongs.</summary>
    static readonly Vector2[] sides = [new(1100, 0), new(0, -1400), new(-1100, 0), new(0, 1750)];

    readonly IReadOnlyList<TileBehavior> tiles;
    readonly Vector2[] places;
    readonly int deepest;
    readonly float pause;

    public LayerFlight(IReadOnlyList<TileBehavior> tiles) : base(Each)
    {
        this.tiles = tiles;
        places = [.. tiles.Select(tile => tile.Position)];
        deepest = tiles.Max(tile => tile.ElementPosition.LayerId);
        var highest = tiles.Max(Height);
        pause = MathF.Min(LongestPause, (Longest - Each) / Math.Max(1, highest));
        Length += highest * pause;
        foreach (var tile in tiles)
        {
            // It lies in the light until the first one comes to lie on it.
            tile.Face.KillTweens();
            tile.KillTweens();
            if (!tile.IsUncovered) tile.FallIntoShade(tile.CoveredBy.Select(StartOf).DefaultIfEmpty().Min() + Each / 2);
        }
        Apply(0, 0);
    }

    protected override void Apply(float eased, float share)
    {
        var now = (float)(share * Length);
        for (var i = 0; i < tiles.Count; i++)
        {
            var left = 1 - Ease.OutCubic.At(Math.Clamp((now - StartOf(tiles[i])) / Each, 0, 1));
            if (tiles[i].IsOnBoard) tiles[i].Position = places[i] + left * sides[Height(tiles[i]) % sides.Length];
        }
    }

    /// <summary>Layers between the tile and the ground.</summary>
    int Height(TileBehavior tile) => deepest - tile.ElementPosition.LayerId;

    float StartOf(TileBehavior tile) => Height(tile) * pause;
}
