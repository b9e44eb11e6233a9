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

    readonly Game game;
    readonly Hand hand;
    readonly TableLevel level;
    readonly float seconds;
    string? end;

    public TableGame(TableSetup setup, int seed)
    {
        game = new() { Random = new(seed) };
        hand = new(game);
        seconds = setup.Seconds;
        level = game.Root.Add(new TableLevel(setup));
        level.Won += () => end = "won";
        level.Lost += () => end = "full";
    }

    public record struct Result(string End, int Taps, double Seconds);

    public Result Play()
    {
        hand.WaitUntil(() => !level.IsBusy, atMost: 30);
        var player = new TablePlayer(level);
        var start = game.Clock.Game;
        var (taps, stuck) = (0, 0f);
        while (end is null)
        {
            if (game.Clock.Game - start > seconds) end = "out of time";
            else if (stuck > Patience) end = "stuck";
            else if (level.Pieces.FirstOrDefault(IsLost) is { } lost) end = $"{lost.Name} at {lost.SpacePlace}";
            else if (player.Choose() is { } point)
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
}
