using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Scales many tiles in one tween, each after its own delay.</summary>
public sealed class TileWave : Tween
{
    /// <summary>Share of a shuffle in which a tile shrinks to nothing.</summary>
    const float ShrinkShare = 1 / 3f;

    readonly IReadOnlyList<TileBehavior> tiles;
    readonly float[] starts;
    readonly float secondsEach;
    readonly float width;
    readonly Func<float, float> getScale;

    TileWave(IReadOnlyList<TileBehavior> tiles, float[] starts, float secondsEach, float width, Func<float, float> getScale)
        : base(starts.Append(0).Max() + secondsEach)
    {
        (this.tiles, this.starts, this.secondsEach, this.width, this.getScale) = (tiles, starts, secondsEach, width, getScale);
    }

    /// <summary>Lets the tiles appear one after the other, faster if there are many.</summary>
    public static TileWave CreateEntrance(IReadOnlyList<TileBehavior> tiles, float width)
    {
        const float tileTime = 0.4f, maxInterval = 0.05f, maxTime = 1.5f;
        var step = MathF.Min(maxInterval, (maxTime - tileTime) / tiles.Count);
        float[] starts = [.. tiles.Select((_, i) => i * step)];
        var startTimes = tiles.Zip(starts).ToDictionary();
        foreach (var tile in tiles)
        {
            // Keep it bright until the first tile covers it.
            tile.Face.KillTweens();
            tile.KillTweens();
            if (!tile.IsUncovered) tile.Darken(tile.CoveredBy.Select(above => startTimes[above]).DefaultIfEmpty().Min() + tileTime / 4);
        }
        var wave = new TileWave(tiles, starts, tileTime, width, Ease.OutBack.At);
        wave.Apply(0, 0);
        return wave;
    }

    /// <summary>Lets every tile shrink and grow again with its current picture, starting in the centre.</summary>
    public static TileWave CreateShuffle(
        IReadOnlyList<TileBehavior> tiles, float width, Vector2 center, float secondsEach, float minDelay, float maxDelay)
    {
        var distances = tiles.Select(tile => Vector2.Distance(tile.Position, center)).ToArray();
        var (near, far) = (distances.Append(float.MaxValue).Min(), distances.Append(0).Max());
        var range = MathF.Max(far - near, 0.01f);
        var starts = distances.Select(distance => float.Lerp(minDelay, maxDelay, (distance - near) / range)).ToArray();
        for (var i = 0; i < tiles.Count; i++) tiles[i].Scope.After(starts[i] + ShrinkShare * secondsEach, tiles[i].ApplyTileIcon);
        return new(tiles, starts, secondsEach, width, ShrinkAndGrow);
    }

    protected override void Apply(float eased, float share)
    {
        var now = (float)(share * Length);
        for (var i = 0; i < tiles.Count; i++)
            if (tiles[i].IsOnBoard) tiles[i].SetScale(width * getScale(Math.Clamp((now - starts[i]) / secondsEach, 0, 1)));
    }

    static float ShrinkAndGrow(float share) => share switch
    {
        < ShrinkShare => 1 - share / ShrinkShare,
        < 2 * ShrinkShare => 1.1f * (share - ShrinkShare) / ShrinkShare,
        _ => 1.1f - 0.1f * MathF.Min((share - 2 * ShrinkShare) / ShrinkShare, 1),
    };
}
