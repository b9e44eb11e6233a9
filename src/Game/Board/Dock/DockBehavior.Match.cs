using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using static Trillium.Board.LevelScaler;

namespace Trillium.Board;

/// <summary>How three of a kind leave the dock.</summary>
public sealed partial class DockBehavior
{
    /// <summary>Three of a kind vanish into each other.</summary>
    internal static readonly Template<Particles> Matching = new("Matching", () => new Particles(
        new Emitter("effects/glow") { Burst = 1, Life = 0.45f, Size = 420, GrowFrom = 0.4f, FadeOut = 0.9f, Tints = ["#FFF6D8"] },
        new Emitter("effects/ring") { Burst = 1, Life = 0.45f, Size = 380, GrowFrom = 0.2f, FadeOut = 0.8f, Tints = ["#FFFFFFD0"] },
        new Emitter("effects/bloom")
        {
            Burst = 1, Life = 0.55f, Size = 190, GrowFrom = 0.35f, GrowTo = 1.15f, Rotation = -40, Spin = 130, FadeOut = 0.35f,
        },
        new Emitter("effects/petal", "effects/petal-curled", "effects/petal-rose")
        {
            Burst = 18, Life = (0.6f, 1.1f), Distance = (20, 60), Speed = (260, 760), Drag = 3.5f, Pull = new(0, 520),
            Size = (26, 50), Spin = (-360, 360), Tints = ["#FFFFFF", "#FFE3EA"], FadeOut = 0.3f,
        },
        new Emitter("effects/sparkle")
        {
            Burst = 12, Life = (0.3f, 0.8f), Distance = (30, 80), Speed = (160, 560), Drag = 4,
            Size = (26, 64), GrowTo = 0, Tints = ["#FFFFFF", "#FFF0B8"],
        }));

    static readonly Template<Particles> glowing = new("Last match", () => new Particles(
        new Emitter("effects/glow")
        {
            Burst = 2, Life = 0.5f, Size = (620, 760), GrowFrom = 0.4f, FadeIn = 0.3f, FadeOut = 0.6f, Tints = ["#FFF6D8"],
        }));

    /// <summary>Three tiles begin to leave; they meet at this point of the canvas, after this many seconds.</summary>
    public event Action<Vector2, float>? MatchCombined;

    /// <summary>Whether the level's last triple leaves, or has left.</summary>
    public bool IsClosing { get; private set; }

    /// <summary>Three tiles have left.</summary>
    public event Action? MatchRemoved;

    void RemoveMatch(SlotCase<TileBehavior>[] match)
    {
        TileBehavior[] tiles = [match[0].Tile, match[1].Tile, match[2].Tile];
        IsClosing = level.Board.Tiles.Count == 0 && IsOutBoxClear && Tiles.All(docked => docked.State == DockedState.Leaving);
        var (meeting, seconds) = IsClosing ? AnimMatchFinal(tiles) : AnimMatch(tiles);
        if (!IsClosing) level.Particles.PlayParticle(Matching, meeting, seconds);
        MatchCombined?.Invoke(meeting, seconds);

        Scope.After(IsClosing ? 0.7f : 0.3f, () =>
        {
            model.Remove(match);
            foreach (var tile in tiles) tile.Destroy();
            Arrange();
            MatchRemoved?.Invoke();
        });
    }

    /// <summary>They leave the dock towards the board, close up and vanish into each other.</summary>
    (Vector2 Meeting, float Seconds) AnimMatch(TileBehavior[] tiles)
    {
        var middle = tiles[1].Position;
        var away = level.Scaler.ToBoard * WorldUnit;
        var meeting = middle + away * 1.6f;
        for (var i = 0; i < tiles.Length; i++)
        {
            var tile = tiles[i];
            tile.KillTweens();
            tile.SetSortingOrder(i == 1 ? DrawOrder.Match + 1 : DrawOrder.Match);
            tile.FlyAlong(0.35f, middle + away * 2 + new Vector2((i - 1) * SlotSize / 2, 0), meeting).With(Ease.OutSine);
            tile.ScaleTo(0, 0.35f).With(Ease.InSine);
        }
        return (meeting, 0.25f);
    }

    /// <summary>They glow where they stand and turn into the bud of the great bloom.</summary>
    (Vector2 Meeting, float Seconds) AnimMatchFinal(TileBehavior[] tiles)
    {
        var meeting = tiles[1].Position;
        for (var i = 0; i < tiles.Length; i++)
        {
            var tile = tiles[i];
            tile.KillTweens();
            tile.SetSortingOrder(DrawOrder.Match + (i == 1 ? 1 : 0));
            tile.MoveTo(Vector2.Lerp(tile.Position, meeting, 0.7f), 0.25f).With(Ease.InQuad);
            tile.Sequence().Append(tile.ScaleTo(tile.Zoom * 1.2f, 0.12f)).Append(tile.ScaleTo(0, 0.15f).With(Ease.InQuad));
        }
        level.Particles.PlayParticle(glowing, meeting);
        level.Add(new WinBloom(meeting));
        return (meeting, 0.2f);
    }
}
