using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Scales many tiles in one tween, each in its own time.</summary>
public sealed class TileWave : Tween
{
    /// <summary>The moment of a blink in which nothing is seen of the tile.</summary>
    const float Closed = 1 / 3f;

    readonly IReadOnlyList<TileBehavior> tiles;
    readonly float[] starts;
    readonly float secondsEach;
    readonly float width;
    readonly Func<float, float> size;

    TileWave(IReadOnlyList<TileBehavior> tiles, float[] starts, float secondsEach, float width, Func<float, float> size)
        : base(starts.Append(0).Max() + secondsEach)
    {
        (this.tiles, this.starts, this.secondsEach, this.width, this.size) = (tiles, starts, secondsEach, width, size);
    }

    /// <summary>The tiles come one after the other in the given order, faster when there are many.</summary>
    public static TileWave Deal(IReadOnlyList<TileBehavior> tiles, float width)
    {
        const float each = 0.4f, pause = 0.05f, longest = 1.5f;
        var step = MathF.Min(pause, (longest - each) / tiles.Count);
        float[] starts = [.. tiles.Select((_, i) => i * step)];
        var comes = tiles.Zip(starts).ToDictionary();
        foreach (var tile in tiles)
        {
            // It lies in the light until the first one comes to lie on it.
            tile.Face.KillTweens();
            tile.KillTweens();
            if (!tile.IsUncovered) tile.FallIntoShade(tile.CoveredBy.Select(above => comes[above]).DefaultIfEmpty().Min() + each / 4);
        }
        var wave = new TileWave(tiles, starts, each, width, Ease.OutBack.At);
        wave.Apply(0, 0);
        return wave;
    }

    /// <summary>Every tile shrinks to nothing and comes back with a swing and its present picture, the nearest to the centre first.</summary>
    public static TileWave Shuffle(
        IReadOnlyList<TileBehavior> tiles, float width, Vector2 centre, float secondsEach, float leastDelay, float mostDelay)
    {
        var distances = tiles.Select(tile => Vector2.Distance(tile.Position, centre)).ToArray();
        var (near, far) = (distances.Append(float.MaxValue).Min(), distances.Append(0).Max());
        var range = MathF.Max(far - near, 0.01f);
        var starts = distances.Select(distance => float.Lerp(leastDelay, mostDelay, (distance - near) / range)).ToArray();
        for (var i = 0; i < tiles.Count; i++) tiles[i].Scope.After(starts[i] + Closed * secondsEach, tiles[i].ApplyTileIcon);
        return new(tiles, starts, secondsEach, width, Blink);
    }

    protected override void Apply(float eased, float share)
    {
        var now = (float)(share * Length);
        for (var i = 0; i < tiles.Count; i++)
            if (tiles[i].IsOnBoard) tiles[i].SetScale(width * size(Math.Clamp((now - starts[i]) / secondsEach, 0, 1)));
    }

    static float Blink(float share) => share switch
    {
        < Closed => 1 - share / Closed,
        < 2 * Closed => 1.1f * (share - Closed) / Closed,
        _ => 1.1f - 0.1f * MathF.Min((share - 2 * Closed) / Closed, 1),
    };
}
