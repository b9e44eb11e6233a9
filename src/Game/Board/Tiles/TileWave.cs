using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Animates the size of many tiles, each after its own delay.</summary>
public sealed class TileWave : Tween
{
    /// <summary>Share of the shuffle animation during which a tile shrinks to nothing.</summary>
    const float ShrinkShare = 1 / 3f;

    readonly IReadOnlyList<TileBehavior> tiles;
    readonly float[] delays;
    readonly float secondsPerTile;
    readonly float width;
    readonly Func<float, float> getScale;

    TileWave(IReadOnlyList<TileBehavior> tiles, float[] delays, float secondsPerTile, float width, Func<float, float> getScale)
        : base(delays.Append(0).Max() + secondsPerTile)
    {
        (this.tiles, this.delays, this.secondsPerTile, this.width, this.getScale) = (tiles, delays, secondsPerTile, width, getScale);
    }

    /// <summary>Creates the animation in which the tiles of a level appear one after the other.</summary>
    public static TileWave CreateEntrance(IReadOnlyList<TileBehavior> tiles, float width)
    {
        const float tileTime = 0.4f, maxInterval = 0.05f, maxTime = 1.5f;
        var interval = MathF.Min(maxInterval, (maxTime - tileTime) / tiles.Count);
        float[] delays = [.. tiles.Select((_, i) => i * interval)];
        var delayByTile = tiles.Zip(delays).ToDictionary();
        foreach (var tile in tiles)
        {
            // Keep a covered tile bright until the first tile above it appears.
            tile.Face.Reset();
            tile.KillTweens();
            tile.Light = Color.White;
            if (!tile.IsUncovered) tile.Darken(tile.CoveredBy.Select(above => delayByTile[above]).DefaultIfEmpty().Min() + tileTime / 4);
        }
        var wave = new TileWave(tiles, delays, tileTime, width, Ease.OutBack.At);
        wave.Apply(0, 0);
        return wave;
    }

    /// <summary>Creates the animation of a shuffle: every tile shrinks and grows again with its new picture.</summary>
    public static TileWave CreateShuffle(
        IReadOnlyList<TileBehavior> tiles, float width, Vector2 center, float secondsPerTile, float minDelay, float maxDelay)
    {
        var distances = tiles.Select(tile => Vector2.Distance(tile.Position, center)).ToArray();
        var (nearest, farthest) = (distances.Append(float.MaxValue).Min(), distances.Append(0).Max());
        var range = MathF.Max(farthest - nearest, 0.01f);
        var delays = distances.Select(distance => float.Lerp(minDelay, maxDelay, (distance - nearest) / range)).ToArray();
        for (var i = 0; i < tiles.Count; i++) tiles[i].Scope.After(delays[i] + ShrinkShare * secondsPerTile, tiles[i].ApplyTileIcon);
        return new(tiles, delays, secondsPerTile, width, GetShuffleScale);
    }

    protected override void Apply(float eased, float progress)
    {
        var elapsed = (float)(progress * Length);
        for (var i = 0; i < tiles.Count; i++)
            if (tiles[i].IsOnBoard) tiles[i].SetScale(width * getScale(Math.Clamp((elapsed - delays[i]) / secondsPerTile, 0, 1)));
    }

    static float GetShuffleScale(float tileProgress) => tileProgress switch
    {
        < ShrinkShare => 1 - tileProgress / ShrinkShare,
        < 2 * ShrinkShare => 1.1f * (tileProgress - ShrinkShare) / ShrinkShare,
        _ => 1.1f - 0.1f * MathF.Min((tileProgress - 2 * ShrinkShare) / ShrinkShare, 1),
    };
}
