using System.Numerics;
using Trillium.Engine;
using Trillium.Object3D;

namespace Trillium.Tools;

/// <summary>One game on the real table without a window. Its player taps in an even pace, at points of the canvas, and knows only what can be
/// seen there.</summary>
sealed class TableGame
{
    const float Pace = 1.2f;
    /// <summary>Whoever finds nothing to tap for so many seconds is stuck.</summary>
    const float Patience = 15;

    static readonly Vector3[] spots = [new(0, 0.5f, 0), new(-0.3f, 0.5f, 0), new(0.3f, 0.5f, 0), new(0, 0.5f, 0.3f), new(0, 0.5f, -0.3f)];

    readonly Game game;
    readonly Hand hand;
    readonly TableLevel level;
    readonly float seconds;
    string? end;

    /// <param name="pack">The feast whose pieces lie on the table; none on most days.</param>
    public TableGame(TableSetup setup, int seed, SpecialPack? pack = null)
    {
        game = new() { Random = new(seed) };
        hand = new(game);
        seconds = setup.Seconds;
        if (pack is null) ObjectLoader.I.UpdatePrefabs("00-garden", 12);
        else ObjectLoader.I.UpdatePrefabs(pack);
        level = game.Root.Add(new TableLevel(setup));
        level.Won += () => end = "won";
        level.Lost += () => end = "full";
    }

    public record struct Result(string End, int Taps, double Seconds);

    public Result Play()
    {
        hand.WaitUntil(() => !level.IsBusy, atMost: 30);
        var start = game.Clock.Game;
        var (taps, stuck) = (0, 0f);
        while (end is null)
        {
            if (game.Clock.Game - start > seconds) end = "out of time";
            else if (stuck > Patience) end = "stuck";
            else if (level.Pieces.FirstOrDefault(IsLost) is { } lost) end = $"{lost.Name} at {lost.SpacePlace}";
            else if (Choose() is { } point)
            {
                hand.Tap(point);
                (taps, stuck) = (taps + 1, 0);
            }
            else stuck += Pace;
            hand.Wait(Pace);
        }
        var result = new Result(end, taps, game.Clock.Game - start);
        level.Destroy();
        hand.Wait();
        return result;
    }

    /// <summary>Whether a piece has left the table, or sinks into it.</summary>
    bool IsLost(DragableObject piece)
    {
        var (middle, size) = TableView.Tray;
        var away = piece.SpacePlace - middle;
        return MathF.Abs(away.X) > size.X / 2 || MathF.Abs(away.Z) > size.Y / 2 || away.Y < (level.Table.IsMoving ? -0.1f : piece.Size.Y * 0.4f);
    }

    /// <summary>The point of the canvas at which the best piece can be tapped.</summary>
    Vector2? Choose()
    {
        var waiting = level.Holder.Loose().CountBy(piece => piece.Face).ToDictionary();
        var free = level.Pieces.Where(piece => !piece.IsCovered).Select(piece => (Piece: piece, Point: Find(piece))).Where(seen => seen.Point is not null).ToList();
        var seen = free.Where(each => !IsHidden(each.Piece)).CountBy(each => each.Piece.Face).ToDictionary();
        return free.OrderByDescending(each => Worth(each.Piece)).Select(each => each.Point).FirstOrDefault();

        // How the holder would look with it, and what could be fetched then. What opens the heap decides between equals.
        double Worth(DragableObject piece)
        {
            var (then, left, worth, unknown) = (new Dictionary<int, int>(waiting), new Dictionary<int, int>(seen), piece.SpacePlace.Y * 0.2, 0);
            foreach (var taken in piece.Link is { } link ? new[] { piece, link.Other(piece) } : [piece])
            {
                if (IsHidden(taken))
                {
                    unknown++;
                    continue;
                }
                left[taken.Face] = left.GetValueOrDefault(taken.Face) - 1;
                then[taken.Face] = then.GetValueOrDefault(taken.Face) + 1;
                if (then[taken.Face] < 3) continue;
                then.Remove(taken.Face);
                worth += 2;
            }
            if (then.Values.Sum() + unknown >= Kit.DockSize.Usual) return -100;
            // Wise players unwrap while there is room, for later nothing may be left that matches.
            var risk = waiting.Values.Sum() switch { <= 2 => 0.2, 3 => 1.2, _ => 2.5 };
            return worth - unknown * risk - then.Sum(kind => left.GetValueOrDefault(kind.Key) >= 3 - kind.Value ? 1 - 0.2 * kind.Value : 1.5 + 0.5 * kind.Value);
        }
    }

    static bool IsHidden(DragableObject piece) => piece.ExtraObjects.Any(extra => extra is HiddenObject);

    /// <summary>Where on the canvas a finger meets it, if anywhere.</summary>
    Vector2? Find(DragableObject piece)
    {
        foreach (var spot in spots)
        {
            var point = level.Table.Camera.ToCanvas(piece.SpacePlace + Vector3.Transform(spot * piece.Size, piece.SpaceTurn));
            if (level.Table.PieceAt(point) == piece) return point;
        }
        return null;
    }
}
