using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using static Trillium.Board.LevelScaler;

namespace Trillium.Board;

/// <summary>This part of the dock removes three matching tiles.</summary>
public sealed partial class DockBehavior
{
    /// <summary>Particles for each match except the last one of a level.</summary>
    internal static readonly Template<Particles> MatchParticles = new("Matching", () => new Particles(
        new Emitter("effects/glow") { Burst = 1, Lifetime = 0.45f, Size = 420, StartScale = 0.4f, FadeOut = 0.9f, Tints = ["#FFF6D8"] },
        new Emitter("effects/ring") { Burst = 1, Lifetime = 0.45f, Size = 380, StartScale = 0.2f, FadeOut = 0.8f, Tints = ["#FFFFFFD0"] },
        new Emitter("effects/bloom")
        {
            Burst = 1, Lifetime = 0.55f, Size = 190, StartScale = 0.35f, EndScale = 1.15f, Rotation = -40, Spin = 130, FadeOut = 0.35f,
        },
        new Emitter("effects/petal", "effects/petal-curled", "effects/petal-rose")
        {
            Burst = 18, Lifetime = (0.6f, 1.1f), Offset = (20, 60), Speed = (260, 760), Drag = 3.5f, Acceleration = new(0, 520),
            Size = (26, 50), Spin = (-360, 360), Tints = ["#FFFFFF", "#FFE3EA"], FadeOut = 0.3f,
        },
        new Emitter("effects/sparkle")
        {
            Burst = 12, Lifetime = (0.3f, 0.8f), Offset = (30, 80), Speed = (160, 560), Drag = 4,
            Size = (26, 64), EndScale = 0, Tints = ["#FFFFFF", "#FFF0B8"],
        }));

    static readonly Template<Particles> lastMatchParticles = new("Last match", () => new Particles(
        new Emitter("effects/glow")
        {
            Burst = 2, Lifetime = 0.5f, Size = (620, 760), StartScale = 0.4f, FadeIn = 0.3f, FadeOut = 0.6f, Tints = ["#FFF6D8"],
        }));

    /// <summary>Raised when a triple begins to leave. Provides the point on the canvas where the triple vanishes, and the delay of the effects there
    /// in seconds.</summary>
    public event Action<Vector2, float>? MatchCombined;

    /// <summary>Whether the last triple of the level is leaving or has left.</summary>
    public bool IsLastMatch { get; private set; }

    /// <summary>Raised when a triple has left the dock.</summary>
    public event Action? MatchRemoved;

    void RemoveMatch(SlotCase<TileBehavior>[] match)
    {
        TileBehavior[] tiles = [match[0].Tile, match[1].Tile, match[2].Tile];
        IsLastMatch = level.Board.Tiles.Count == 0 && IsOutBoxClear && Tiles.All(docked => docked.State == DockedState.Leaving);
        var (meetingPoint, delay) = IsLastMatch ? AnimMatchFinal(tiles) : AnimMatch(tiles);
        if (!IsLastMatch) level.Particles.PlayParticle(MatchParticles, meetingPoint, delay);
        MatchCombined?.Invoke(meetingPoint, delay);

        Scope.After(IsLastMatch ? 0.7f : 0.3f, () =>
        {
            model.Remove(match);
            foreach (var tile in tiles) tile.Destroy();
            MoveTiles();
            MatchRemoved?.Invoke();
        });
    }

    /// <summary>Moves the tiles together and towards the board, while they shrink to nothing.</summary>
    (Vector2 MeetingPoint, float Delay) AnimMatch(TileBehavior[] tiles)
    {
        var middle = tiles[1].Position;
        var towardsBoard = level.Scaler.BoardDirection * WorldUnit;
        var meetingPoint = middle + towardsBoard * 1.6f;
        for (var i = 0; i < tiles.Length; i++)
        {
            var tile = tiles[i];
            tile.KillTweens();
            tile.SetSortingOrder(i == 1 ? DrawOrder.Match + 1 : DrawOrder.Match);
            tile.FlyAlong(0.35f, middle + towardsBoard * 2 + new Vector2((i - 1) * SlotSize / 2, 0), meetingPoint).With(Ease.OutSine);
            tile.ScaleTo(0, 0.35f).With(Ease.InSine);
        }
        return (meetingPoint, 0.25f);
    }

    /// <summary>Animates the last match of the level, from which the <see cref="WinBloom"/> rises.</summary>
    (Vector2 MeetingPoint, float Delay) AnimMatchFinal(TileBehavior[] tiles)
    {
        var meetingPoint = tiles[1].Position;
        for (var i = 0; i < tiles.Length; i++)
        {
            var tile = tiles[i];
            tile.KillTweens();
            tile.SetSortingOrder(DrawOrder.Match + (i == 1 ? 1 : 0));
            tile.MoveTo(Vector2.Lerp(tile.Position, meetingPoint, 0.7f), 0.25f).With(Ease.InQuad);
            tile.Sequence().Append(tile.ScaleTo(tile.Zoom * 1.2f, 0.12f)).Append(tile.ScaleTo(0, 0.15f).With(Ease.InQuad));
        }
        level.Particles.PlayParticle(lastMatchParticles, meetingPoint);
        level.Add(new WinBloom(meetingPoint));
        return (meetingPoint, 0.2f);
    }
}
